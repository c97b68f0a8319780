#include "engine/drawing/Film.h"

#include <SDL.h>
#include <theora/theoradec.h>
#include <vorbis/vorbisfile.h>

#include "engine/base/Exception.h"

namespace engine {

struct Film::Decoder {
  static constexpr long PageHeaderSize = 27;
  // A film comes from outside and says what it likes.
  static constexpr uint32_t LongestSide = 2048, MostPicturesASecond = 60;

  std::string File;
  ogg_sync_state Sync;
  ogg_stream_state Stream;
  ogg_packet Packet;
  bool HasStream = false, HasPacket = true, HasEnded = false;  // the headers end with the first picture
  th_info Info;
  th_comment Comment;
  th_dec_ctx* Pictures = nullptr;
  double ShownUntil = 0;

  explicit Decoder(std::string file) : File(std::move(file)) {
    ogg_sync_init(&Sync);
    ogg_stream_init(&Stream, 0);
    th_info_init(&Info);
    th_comment_init(&Comment);
    std::ranges::copy(File, ogg_sync_buffer(&Sync, static_cast<long>(File.size())));
    ogg_sync_wrote(&Sync, static_cast<long>(File.size()));
    EndAtDamage();
  }
  ~Decoder() {
    th_decode_free(Pictures);
    th_comment_clear(&Comment);
    th_info_clear(&Info);
    ogg_stream_clear(&Stream);
    ogg_sync_clear(&Sync);
  }

  // To look among worthless bytes for where the film goes on can take minutes.
  void EndAtDamage() {
    ogg_page page;
    long whole = 0;
    for (long size = 0; (size = ogg_sync_pageseek(&Sync, &page)) > 0;) whole += size;
    File.resize(static_cast<size_t>(whole));
    ogg_sync_reset(&Sync);
    ogg_sync_wrote(&Sync, whole);  // they still lie there
  }

  void ReadHeaders() {
    th_setup_info* setup = nullptr;
    int headers = 1;
    while (headers > 0 && Next()) headers = th_decode_headerin(&Info, &Comment, &setup, &Packet);
    // What is seen is a part of the frame that is decoded.
    const bool isSeen = Info.pic_width > 0 && Info.pic_height > 0;
    const bool isInTime = std::max(Info.frame_width, Info.frame_height) <= LongestSide &&
                          Info.fps_numerator <= uint64_t{MostPicturesASecond} * Info.fps_denominator;
    if (headers == 0 && Info.pixel_fmt == TH_PF_420 && isSeen && isInTime) Pictures = th_decode_alloc(&Info, setup);
    th_setup_free(setup);
    if (!Pictures) throw Exception("This is no film");
  }

  // The next packet of the pictures' stream.
  bool Next() {
    while (!HasStream || ogg_stream_packetout(&Stream, &Packet) != 1) {
      ogg_page page;
      if (ogg_sync_pageout(&Sync, &page) != 1) return false;
      if (!HasStream && ogg_page_bos(&page)) {
        ogg_stream_reset_serialno(&Stream, ogg_page_serialno(&page));
        constexpr std::string_view mark = "\x80theora";
        HasStream =
            std::string_view(reinterpret_cast<char*>(page.body), static_cast<size_t>(page.body_len)).starts_with(mark);
      }
      if (HasStream) ogg_stream_pagein(&Stream, &page);  // refuses the pages of other streams
    }
    return true;
  }

  // The last page of the pictures tells when they end.
  double Seconds() {
    std::string_view left = File;
    for (size_t at = left.rfind("OggS"); at != left.npos; left = left.substr(0, at), at = left.rfind("OggS")) {
      const ogg_page page{reinterpret_cast<unsigned char*>(File.data() + at), PageHeaderSize, nullptr, 0};
      if (File.size() - at < static_cast<size_t>(PageHeaderSize) || ogg_page_serialno(&page) != Stream.serialno)
        continue;
      if (const double end = th_granule_time(Pictures, ogg_page_granulepos(&page)); end >= 0) return end;
    }
    return 0;
  }

  std::shared_ptr<Texture> Draw() {
    th_ycbcr_buffer planes;
    th_decode_ycbcr_out(Pictures, planes);
    const int width = static_cast<int>(Info.pic_width), height = static_cast<int>(Info.pic_height);
    std::string joined;  // one plane after the other, as SDL wants them
    for (int plane = 0; plane < 3; ++plane) {
      const int half = plane > 0, left = static_cast<int>(Info.pic_x) >> half,
                top = static_cast<int>(Info.pic_y) >> half;
      for (int y = 0; y < (height + half) >> half; ++y)
        joined.append(reinterpret_cast<char*>(planes[plane].data) + (top + y) * planes[plane].stride + left,
                      static_cast<size_t>((width + half) >> half));
    }
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_ConvertPixels(width, height, SDL_PIXELFORMAT_IYUV, joined.data(), width, SDL_PIXELFORMAT_RGBA32,
                      picture->pixels, picture->pitch);
    return Texture::FromSurface(picture);
  }
};

Film::Film(std::string bytes) : _decoder(std::make_unique<Decoder>(std::move(bytes))) { _decoder->ReadHeaders(); }
Film::~Film() = default;

double Film::Seconds() const { return _decoder->Seconds(); }

std::string Film::Sound(double seconds) const {
  constexpr long MostRate = 48'000;
  const std::string& file = _decoder->File;
  OggVorbis_File sound;
  if (ov_open_callbacks(nullptr, &sound, file.data(), static_cast<long>(file.size()), OV_CALLBACKS_STREAMONLY_NOCLOSE))
    return {};
  const std::unique_ptr<OggVorbis_File, int (*)(OggVorbis_File*)> end(&sound, &ov_clear);
  const vorbis_info& info = *ov_info(&sound, -1);
  if (info.channels > 2 || info.rate > MostRate) return {};

  const auto channels = static_cast<uint16_t>(info.channels), bytesAtOnce = static_cast<uint16_t>(2 * channels);
  const auto rate = static_cast<uint32_t>(info.rate);
  const size_t most = bytesAtOnce * static_cast<size_t>(seconds * rate);
  std::string samples;
  std::array<char, 4096> next;
  int stream = 0;  // another one behind the first could be of another kind
  for (long got = 1; (got > 0 || got == OV_HOLE) && stream == 0 && samples.size() < most;) {
    got = ov_read(&sound, next.data(), static_cast<int>(next.size()), 0, 2, 1, &stream);
    if (got > 0 && stream == 0) samples.append(next.data(), std::min(static_cast<size_t>(got), most - samples.size()));
  }
  const auto bytes = [](auto number) { return std::string(reinterpret_cast<char*>(&number), sizeof(number)); };
  const auto size = static_cast<uint32_t>(samples.size());
  return samples.insert(0, "RIFF" + bytes(size + 36) + "WAVEfmt " + bytes(16U) + bytes(uint16_t{1}) + bytes(channels) +
                               bytes(rate) + bytes(rate * bytesAtOnce) + bytes(bytesAtOnce) + bytes(uint16_t{16}) +
                               "data" + bytes(size));
}

std::shared_ptr<Texture> Film::At(double seconds) {
  Decoder& film = *_decoder;
  bool isNew = false;
  while (film.ShownUntil < seconds && !film.HasEnded) {
    if (!std::exchange(film.HasPacket, false) && !film.Next()) {
      film.HasEnded = true;
      break;
    }
    ogg_int64_t position = 0;
    if (th_decode_packetin(film.Pictures, &film.Packet, &position) < 0) continue;
    film.ShownUntil = th_granule_time(film.Pictures, position);
    isNew = true;
  }
  return isNew ? film.Draw() : nullptr;
}

}  // namespace engine
