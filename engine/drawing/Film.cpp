#include "engine/drawing/Film.h"

#include <SDL.h>
#include <theora/theoradec.h>

#include "engine/base/Exception.h"

namespace engine {

struct Film::Decoder {
  static constexpr long PageHeaderSize = 27;
  static constexpr uint32_t LongestSide = 4096;  // of a picture; a film comes from outside and says what it likes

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
  }
  ~Decoder() {
    th_decode_free(Pictures);
    th_comment_clear(&Comment);
    th_info_clear(&Info);
    ogg_stream_clear(&Stream);
    ogg_sync_clear(&Sync);
  }

  void ReadHeaders() {
    th_setup_info* setup = nullptr;
    int headers = 1;
    while (headers > 0 && Next()) headers = th_decode_headerin(&Info, &Comment, &setup, &Packet);
    const auto [shorter, longer] = std::minmax(Info.pic_width, Info.pic_height);
    if (headers == 0 && Info.pixel_fmt == TH_PF_420 && shorter > 0 && longer <= LongestSide)
      Pictures = th_decode_alloc(&Info, setup);
    th_setup_free(setup);
    if (!Pictures) throw Exception("This is no film");
  }

  // The next packet of the pictures' stream.
  bool Next() {
    while (!HasStream || ogg_stream_packetout(&Stream, &Packet) != 1) {
      ogg_page page;
      int got = -1;  // damaged bytes are skipped
      while (got < 0) got = ogg_sync_pageout(&Sync, &page);
      if (got == 0) return false;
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
bool Film::HasSound() const {  // every stream names its kind at the start of the file
  return std::string_view(_decoder->File).substr(0, 4096).find("\x01vorbis") != std::string_view::npos;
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
