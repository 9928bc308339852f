#include "engine/platform/MakeFilm.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <cmath>
#include <stdexcept>

namespace engine {
namespace {

constexpr int kSoundRate = 44100;

void Check(int result) {
    if (result < 0) throw std::runtime_error("the film can't be made");
}

struct Track {
    Track(AVFormatContext* itsFormat, AVCodecID id)
        : format(itsFormat),
          stream(avformat_new_stream(format, nullptr)),
          codec(avcodec_alloc_context3(avcodec_find_encoder(id))) {
        codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    }
    ~Track() {
        av_frame_free(&frame);
        avcodec_free_context(&codec);
    }
    Track(const Track&) = delete;
    Track& operator=(const Track&) = delete;

    void Open() {
        Check(avcodec_open2(codec, nullptr, nullptr));
        Check(avcodec_parameters_from_context(stream->codecpar, codec));
        stream->time_base = codec->time_base;
    }
    void Write(const AVFrame* piece) {  // none: the end
        Check(avcodec_send_frame(codec, piece));
        AVPacket* packet = av_packet_alloc();
        while (avcodec_receive_packet(codec, packet) == 0) {
            av_packet_rescale_ts(packet, codec->time_base, stream->time_base);
            packet->stream_index = stream->index;
            Check(av_interleaved_write_frame(format, packet));
        }
        av_packet_free(&packet);
    }

    AVFormatContext* format;
    AVStream* stream;
    AVCodecContext* codec;
    AVFrame* frame = av_frame_alloc();
};

void WritePictures(Track& track, const std::vector<Image>& pictures) {
    AVFrame* frame = track.frame;
    frame->format = track.codec->pix_fmt;
    frame->width = track.codec->width;
    frame->height = track.codec->height;
    Check(av_frame_get_buffer(frame, 0));
    SwsContext* painter =
        sws_getContext(frame->width, frame->height, AV_PIX_FMT_RGBA, frame->width, frame->height,
                       track.codec->pix_fmt, SWS_BILINEAR, nullptr, nullptr, nullptr);
    frame->pts = 0;
    for (const Image& picture : pictures) {
        Check(av_frame_make_writable(frame));
        const std::uint8_t* const rows[] = {picture.pixels.data()};
        const int rowSize[] = {picture.width * 4};
        sws_scale(painter, rows, rowSize, 0, picture.height, frame->data, frame->linesize);
        track.Write(frame);
        ++frame->pts;
    }
    sws_freeContext(painter);
    track.Write(nullptr);
}

void WriteTone(Track& track, float seconds) {
    AVFrame* frame = track.frame;
    frame->format = track.codec->sample_fmt;
    frame->nb_samples = track.codec->frame_size;
    frame->sample_rate = kSoundRate;
    Check(av_channel_layout_copy(&frame->ch_layout, &track.codec->ch_layout));
    Check(av_frame_get_buffer(frame, 0));
    for (frame->pts = 0; static_cast<float>(frame->pts) < seconds * kSoundRate;
         frame->pts += frame->nb_samples) {
        Check(av_frame_make_writable(frame));
        auto* samples = reinterpret_cast<float*>(frame->data[0]);
        for (int i = 0; i < frame->nb_samples; ++i) {
            samples[i] = 0.3f * std::sin(static_cast<float>((frame->pts + i) % 100) * 0.0628319f);
        }
        track.Write(frame);
    }
    track.Write(nullptr);
}

}  // namespace

std::shared_ptr<const std::string> MakeFilm(const std::vector<Image>& pictures, int perSecond,
                                            bool hasSound) {
    AVFormatContext* format = nullptr;
    Check(avformat_alloc_output_context2(&format, nullptr, "mp4", nullptr));
    Check(avio_open_dyn_buf(&format->pb));
    {
        Track seen(format, AV_CODEC_ID_MPEG4);
        seen.codec->width = pictures.front().width;
        seen.codec->height = pictures.front().height;
        seen.codec->pix_fmt = AV_PIX_FMT_YUV420P;
        seen.codec->time_base = {1, perSecond};
        seen.codec->bit_rate = 4'000'000;
        seen.Open();
        std::unique_ptr<Track> heard;
        if (hasSound) {
            heard = std::make_unique<Track>(format, AV_CODEC_ID_AAC);
            heard->codec->sample_fmt = AV_SAMPLE_FMT_FLTP;
            heard->codec->sample_rate = kSoundRate;
            heard->codec->time_base = {1, kSoundRate};
            av_channel_layout_default(&heard->codec->ch_layout, 1);
            heard->Open();
        }
        Check(avformat_write_header(format, nullptr));
        WritePictures(seen, pictures);
        if (heard) WriteTone(*heard, static_cast<float>(pictures.size()) / static_cast<float>(perSecond));
        Check(av_write_trailer(format));
    }
    std::uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(format->pb, &bytes);
    auto film = std::make_shared<const std::string>(reinterpret_cast<const char*>(bytes),
                                                    static_cast<std::size_t>(size));
    av_free(bytes);
    avformat_free_context(format);
    return film;
}

}  // namespace engine
