#include "engine/platform/FilmLibrary.h"

#include <dlfcn.h>

#include <mutex>

namespace engine {
namespace {

constexpr const char* kReader = "libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR);
constexpr const char* kScaler = "libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR);

}  // namespace

std::shared_ptr<const FilmLibrary> FilmLibrary::Open() {
    static std::mutex one;
    static std::weak_ptr<const FilmLibrary> current;
    const std::lock_guard lock(one);
    if (auto open = current.lock()) return open;
    std::shared_ptr<FilmLibrary> library(new FilmLibrary);
    if (!library->Load()) return nullptr;
    current = library;
    return library;
}

FilmLibrary::~FilmLibrary() {
    if (mScaler) dlclose(mScaler);
    if (mReader) dlclose(mReader);
}

// The reader depends on the decoder, so the decoder's functions are found through it, too.
bool FilmLibrary::Load() {
    mReader = dlopen(kReader, RTLD_LAZY);
    mScaler = dlopen(kScaler, RTLD_LAZY);
    if (!mReader || !mScaler) return false;
    const auto find = [this](const char* name) {
        void* const function = dlsym(mReader, name);
        return function ? function : dlsym(mScaler, name);
    };
#define ENGINE_FILM_FIND(name) \
    if (!(name = reinterpret_cast<decltype(name)>(find(#name)))) return false;
    ENGINE_FILM_FUNCTIONS(ENGINE_FILM_FIND)
#undef ENGINE_FILM_FIND
    return true;
}

}  // namespace engine
