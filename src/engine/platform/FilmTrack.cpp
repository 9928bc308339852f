#include "engine/platform/FilmTrack.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
}

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

constexpr int kBufferSize = 1 << 16;
constexpr std::int64_t kMostPixels = std::int64_t{4096} * 2304;

struct Reading {
    FilmTrack::File file;
    const FilmFile::Stop* isStopped = nullptr;
    std::int64_t position = 0;
};

int Read(void* opaque, std::uint8_t* target, int size) {
    auto& [file, isStopped, position] = *static_cast<Reading*>(opaque);
    const std::size_t count =
        file->Read(static_cast<std::size_t>(position), {target, static_cast<std::size_t>(size)}, *isStopped);
    position += static_cast<std::int64_t>(count);
    return count > 0 ? static_cast<int>(count) : AVERROR_EOF;
}

std::int64_t SeekIn(void* opaque, std::int64_t offset, int from) {
    auto& [file, isStopped, position] = *static_cast<Reading*>(opaque);
    const auto size = static_cast<std::int64_t>(file->Size(*isStopped));
    if (from & AVSEEK_SIZE) return size;
    const std::int64_t origin = from == SEEK_SET ? 0 : from == SEEK_CUR ? position : size;
    // A broken film may name any place.
    if (offset < -origin || offset > size - origin) return AVERROR(EINVAL);
    return position = origin + offset;
}

}  // namespace

struct FilmTrack::Parts {
    ~Parts() {
        avcodec_free_context(&codec);
        avformat_close_input(&format);
        if (access) av_freep(&access->buffer);
        avio_context_free(&access);
        av_packet_free(&packet);
        av_frame_free(&frame);
    }
    std::int64_t Start() const { return format->start_time == AV_NOPTS_VALUE ? 0 : format->start_time; }
    float ToSeconds(std::int64_t stamp) const {
        const std::int64_t time = av_rescale_q(stamp, format->streams[track]->time_base, {1, AV_TIME_BASE});
        return static_cast<float>(time - Start()) / AV_TIME_BASE;
    }

    Reading reading;
    AVIOContext* access = nullptr;
    AVFormatContext* format = nullptr;
    AVCodecContext* codec = nullptr;
    AVPacket* packet = av_packet_alloc();
    AVFrame* frame = av_frame_alloc();
    int track = 0;
};

FilmTrack::FilmTrack() = default;
FilmTrack::~FilmTrack() = default;

Error FilmTrack::Open(File file, Kind kind, const FilmFile::Stop& isStopped) {
    av_log_set_level(AV_LOG_QUIET);  // it would write to the terminal
    mParts = std::make_unique<Parts>();
    Parts& parts = *mParts;
    parts.reading.file = std::move(file);
    parts.reading.isStopped = &isStopped;
    parts.access = avio_alloc_context(static_cast<std::uint8_t*>(av_malloc(kBufferSize)), kBufferSize, 0,
                                      &parts.reading, Read, nullptr, SeekIn);
    parts.format = avformat_alloc_context();
    parts.format->pb = parts.access;
    // A film may name others that belong to it: it gets none.
    AVDictionary* options = nullptr;
    av_dict_set(&options, "protocol_whitelist", "none", 0);
    av_dict_set(&options, "format_whitelist", "mov,mp4,m4a,3gp,3g2,mj2,matroska,webm", 0);
    const int opened = avformat_open_input(&parts.format, nullptr, nullptr, &options);
    av_dict_free(&options);
    if (opened < 0 || avformat_find_stream_info(parts.format, nullptr) < 0) return {"not a film"};

    const AVCodec* decoder = nullptr;
    parts.track = av_find_best_stream(
        parts.format, kind == Kind::Pictures ? AVMEDIA_TYPE_VIDEO : AVMEDIA_TYPE_AUDIO, -1, -1, &decoder, 0);
    if (parts.track < 0) return {kind == Kind::Pictures ? "a film without pictures" : "a film without sound"};
    for (unsigned i = 0; i < parts.format->nb_streams; ++i) {
        if (static_cast<int>(i) != parts.track) parts.format->streams[i]->discard = AVDISCARD_ALL;
    }
    parts.codec = avcodec_alloc_context3(decoder);
    parts.codec->max_pixels = kMostPixels;
    if (avcodec_parameters_to_context(parts.codec, parts.format->streams[parts.track]->codecpar) < 0 ||
        avcodec_open2(parts.codec, decoder, nullptr) < 0)
        return {"a film of an unusual form"};
    return {};
}

float FilmTrack::FilmLength() const {
    return static_cast<float>(std::max<std::int64_t>(mParts->format->duration, 0)) / AV_TIME_BASE;
}
int FilmTrack::Width() const {
    return mParts->codec->width;
}
int FilmTrack::Height() const {
    return mParts->codec->height;
}
int FilmTrack::Channels() const {
    return mParts->codec->ch_layout.nb_channels;
}
int FilmTrack::Rate() const {
    return mParts->codec->sample_rate;
}

const AVFrame* FilmTrack::Next() {
    Parts& parts = *mParts;
    for (;;) {
        const int received = avcodec_receive_frame(parts.codec, parts.frame);
        if (received == 0) return parts.frame;
        if (received == AVERROR_EOF) return nullptr;
        av_packet_unref(parts.packet);
        if (av_read_frame(parts.format, parts.packet) < 0) {
            avcodec_send_packet(parts.codec, nullptr);  // gives out what it still holds
        } else if (parts.packet->stream_index == parts.track) {
            avcodec_send_packet(parts.codec, parts.packet);
        }
    }
}

float FilmTrack::Time() const {
    return mParts->ToSeconds(mParts->frame->best_effort_timestamp);
}
float FilmTrack::EndTime() const {
    return mParts->ToSeconds(mParts->frame->best_effort_timestamp + mParts->frame->pkt_duration);
}

void FilmTrack::Seek(float seconds) {
    const auto time = static_cast<std::int64_t>(seconds * AV_TIME_BASE) + mParts->Start();
    av_seek_frame(mParts->format, -1, time, AVSEEK_FLAG_BACKWARD);
    avcodec_flush_buffers(mParts->codec);
}

}  // namespace engine
