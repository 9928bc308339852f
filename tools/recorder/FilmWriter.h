#pragma once

#include <memory>
#include <span>
#include <string>

#include "engine/core/Error.h"
#include "engine/render/Texture.h"

namespace recorder {

// Writes an mp4, picture by picture. The same pictures make the same bytes.
class FilmWriter {
  public:
    struct Form {
        int width = 0, height = 0;  // even ones
        int perSecond = 0;
        bool hasSound = false;
        bool isStreamed = false;  // plays while it still arrives; for some minutes at most
    };
    static constexpr int kSoundRate = 44100;

    explicit FilmWriter(const Form& form);
    ~FilmWriter();

    void Add(const engine::Image& picture);
    void AddSound(std::span<const float> samples);  // one channel, -1 to 1

    engine::Error Finish(std::string& film);  // nothing can be added any more

  private:
    struct Parts;
    std::unique_ptr<Parts> mParts;
};

}  // namespace recorder
