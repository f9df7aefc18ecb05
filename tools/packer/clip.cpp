#include "tools/packer/clip.h"

#include <cstring>

#include "engine/store/files.h"
#include "tools/sounds/sounds.h"

namespace packer {

namespace {

template <class T>
T NumberAt(const std::string& bytes, size_t at) {
  T number{};
  if (at + sizeof number <= bytes.size()) std::memcpy(&number, bytes.data() + at, sizeof number);
  return number;
}

float SecondsOfWav(const std::string& bytes) {
  uint32_t bytesPerSecond = 0;
  for (size_t chunk = 12; chunk + 8 <= bytes.size();) {
    const uint32_t length = NumberAt<uint32_t>(bytes, chunk + 4);
    if (bytes.compare(chunk, 4, "fmt ") == 0) bytesPerSecond = NumberAt<uint32_t>(bytes, chunk + 16);
    if (bytes.compare(chunk, 4, "data") == 0 && bytesPerSecond > 0)
      return float(length) / float(bytesPerSecond);
    chunk += 8 + length + length % 2;
  }
  return 0;
}

// The last page says how many samples came before its end.
float SecondsOfOgg(const std::string& bytes) {
  const size_t head = bytes.find("\x01vorbis"), last = bytes.rfind("OggS");
  if (head == bytes.npos || last == bytes.npos) return 0;
  const uint32_t rate = NumberAt<uint32_t>(bytes, head + 12);
  return rate ? float(double(NumberAt<uint64_t>(bytes, last + 6)) / rate) : 0;
}

}  // namespace

PackedClip MakeClip(const std::filesystem::path& source, const Cache& cache) {
  std::string written = engine::ReadFile(source.string());
  std::string ending = source.extension().string().substr(1);
  if (ending != "yaml") {
    const float seconds = ending == "wav" ? SecondsOfWav(written) : SecondsOfOgg(written);
    if (seconds <= 0) throw std::runtime_error("expected a sound (PCM in a .wav, Vorbis in an .ogg)");
    return {ending, std::move(written), seconds};
  }
  // Kept as "wav", the length, the bytes.
  std::string kept = cache.Get("sound" + source.stem().extension().string() + written, [&] {
    tools::SoundFile sound = tools::RenderSound(source);
    std::string bytes = sound.ending.substr(0, 3);
    bytes.append(reinterpret_cast<const char*>(&sound.seconds), sizeof sound.seconds);
    return bytes + sound.bytes;
  });
  return {kept.substr(0, 3), kept.substr(7), NumberAt<float>(kept, 3)};
}

}  // namespace packer
