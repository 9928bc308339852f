#include "engine/assets/MakeBundle.h"

#include <gtest/gtest.h>
#include <zip.h>

#include "engine/assets/Bundle.h"
#include "engine/core/Json.h"

namespace engine {

std::string MakeZip(const ZipFiles& files) {
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(target);
    zip_t* zip = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, bytes] : files) {
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), 0);
    }
    EXPECT_EQ(zip_close(zip), 0);
    zip_source_open(target);
    zip_source_seek(target, 0, SEEK_END);
    std::string content(static_cast<std::size_t>(zip_source_tell(target)), '\0');
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, content.data(), content.size());
    zip_source_close(target);
    zip_source_free(target);
    return content;
}

std::string MakeBundle(std::string_view name, const ZipFiles& assets) {
    BundleList list{std::string(name), {}};
    ZipFiles files{{"bundle.json", ""}};
    for (const auto& [path, bytes] : assets) {
        list.assets.push_back("assets/datas/" + path);
        files.emplace_back(list.assets.back(), bytes);
    }
    files.front().second = WriteJson(list);
    return MakeZip(files);
}

}  // namespace engine
