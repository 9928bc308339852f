#include "packer/Sounds.h"

#include <sndfile.h>

#include <array>
#include <cmath>
#include <map>
#include <vector>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "packer/Work.h"

using engine::Error;

namespace packer {
namespace {

// What stands in sounds.json; the README beside it tells the fields.
struct Sound {
    std::string name, file, kind, use;
    std::vector<int> ids;
    bool loop = false;
    float gain = 0;
    int plays = 1;
    DESCRIBE(Sound, engine::NoBase, name, file, kind, use, ids, loop, gain, plays)

    bool IsBuiltIn() const { return ids.front() >= 110000000; }
    // Below the folder of all sounds. Several ids have a file each.
    std::string FileOf(std::size_t id) const {
        return kind + "/" + name + (ids.size() > 1 ? "-" + std::to_string(id + 1) : "") + ".ogg";
    }
};

struct SoundList {
    std::vector<Sound> sounds;
    DESCRIBE(SoundList, engine::NoBase, sounds)
};

const engine::DescribedClasses<Sound, SoundList> kClasses;

const std::string kFolder = "pack/sounds/";

Error WriteTone(const std::string& path) {
    constexpr int kRate = 22050;
    std::array<float, kRate / 20> samples{};
    for (std::size_t i = 0; i < samples.size(); ++i) {
        samples[i] = 0.2f * std::sin(static_cast<float>(i) * 2 * engine::kPi * 440 / kRate);
    }
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) return {sf_strerror(nullptr)};
    const bool isWritten =
        sf_write_float(file, samples.data(), samples.size()) == static_cast<sf_count_t>(samples.size());
    sf_close(file);
    return isWritten ? Error{} : Error{"can't write " + path};
}

// The table row of one of a sound's ids.
std::string RowOf(const Sound& sound, std::size_t id) {
    static const std::map<std::string, std::string> kTypes{
        {"bgm", "BGM"}, {"ui", "UI"}, {"play", "Play"}, {"voice", "Voice"}};
    const std::string file = sound.FileOf(id);
    return std::to_string(sound.ids[id]) + "," + kTypes.at(sound.kind) + (sound.IsBuiltIn() ? ",0," : ",1,") +
           std::to_string(sound.plays) + ",1," + file.substr(file.find('/') + 1) + "\n";
}

void AddTable(Pack& pack, const std::string& place, const std::string& rows) {
    const std::string name = "pack/" + place,
                      text = "index,soundType,bundleLoad,playCount,volume,name\n" + rows;
    pack.Make({{name, place, text, [&](const std::string& path) { return WriteFile(path, text); }}});
    pack.AddMade(place, name);
}

Error ReadSounds(const std::string& path, SoundList& list) {
    std::string text;
    if (Error error = ReadFile(path, text)) return error;
    if (Error error = engine::ReadJson(text, list)) return error;
    for (const Sound& sound : list.sounds) {
        if (sound.ids.empty()) return {sound.name + " has no id"};
    }
    return {};
}

}  // namespace

void AddSounds(Pack& pack, const std::string& folder, bool isDraft) {
    SoundList list;
    const std::string listPath = folder + "/sounds.json", program = folder + "/render";
    if (const Error error = ReadSounds(listPath, list)) return pack.Refuse(listPath, error);
    std::string programText;
    if (const Error error = ReadFile(program, programText)) return pack.Refuse(program, error);

    std::vector<Recipe> recipes;
    if (isDraft) recipes.push_back({kFolder + "tone.ogg", "tone", "", WriteTone});
    for (const Sound& sound : list.sounds) {
        const std::string source = folder + "/" + sound.file;
        std::string score;
        if (const Error error = ReadFile(source, score)) pack.Refuse(source, error);
        if (isDraft) continue;
        recipes.push_back({kFolder + sound.FileOf(0), source, programText + score + engine::WriteJson(sound),
                           [&](const std::string&) {
                               return Run({program, pack.GetCache().PathOf(kFolder), sound.name});
                           }});
    }
    pack.Make(recipes);
    if (!pack.IsSound()) return;

    std::string rows, builtInRows;
    for (const Sound& sound : list.sounds) {
        const std::string base = sound.IsBuiltIn() ? "builtin/sounds/" : "sounds/";
        for (std::size_t id = 0; id < sound.ids.size(); ++id) {
            (sound.IsBuiltIn() ? builtInRows : rows) += RowOf(sound, id);
            const std::string product = kFolder + (isDraft ? "tone.ogg" : sound.FileOf(0));
            pack.AddMade(base + sound.FileOf(id), isDraft ? product : kFolder + sound.FileOf(id), product);
        }
    }
    AddTable(pack, "tables/sound.csv", rows);
    AddTable(pack, "builtin/tables/sound.csv", builtInRows);
}

}  // namespace packer
