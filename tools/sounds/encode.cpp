#include "tools/sounds/encode.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace tools {

namespace {

void Append(std::string& bytes, uint32_t number, int size) {
  for (int i = 0; i < size; ++i) bytes += char(number >> (8 * i));
}

void Append(std::string& bytes, const ogg_page& page) {
  bytes.append(reinterpret_cast<const char*>(page.header), page.header_len);
  bytes.append(reinterpret_cast<const char*>(page.body), page.body_len);
}

}  // namespace

std::string EncodeWav(const Samples& sound) {
  constexpr int kSampleBytes = 2;
  uint32_t size = uint32_t(sound.size()) * kSampleBytes;
  std::string bytes = "RIFF";
  Append(bytes, 36 + size, 4);
  bytes += "WAVEfmt ";
  Append(bytes, 16, 4);
  Append(bytes, 1, 2);  // plain samples
  Append(bytes, 1, 2);  // one channel
  Append(bytes, kRate, 4);
  Append(bytes, kRate * kSampleBytes, 4);
  Append(bytes, kSampleBytes, 2);
  Append(bytes, 8 * kSampleBytes, 2);
  bytes += "data";
  Append(bytes, size, 4);
  for (float sample : sound)
    Append(bytes, uint32_t(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)), kSampleBytes);
  return bytes;
}

std::string EncodeOgg(const Stereo& sound) {
  constexpr float kQuality = 0.3f;
  constexpr size_t kBlock = 4096;
  constexpr int kStreamNumber = 1;  // any, but always the same

  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 2, kRate, kQuality) != 0)
    throw std::runtime_error("the Vorbis encoder does not start");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, kStreamNumber);

  std::string bytes;
  ogg_page page;
  ogg_packet headers[3];
  vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
  for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
  while (ogg_stream_flush(&stream, &page)) Append(bytes, page);

  for (size_t start = 0; start <= sound.left.size(); start += kBlock) {
    size_t count = std::min(kBlock, sound.left.size() - start);
    if (count > 0) {
      float** buffer = vorbis_analysis_buffer(&state, int(count));
      std::copy_n(&sound.left[start], count, buffer[0]);
      std::copy_n(&sound.right[start], count, buffer[1]);
      vorbis_analysis_wrote(&state, int(count));
    }
    if (count < kBlock) vorbis_analysis_wrote(&state, 0);  // the end
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) Append(bytes, page);
      }
    }
  }
  while (ogg_stream_flush(&stream, &page)) Append(bytes, page);

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return bytes;
}

}  // namespace tools
