/*
 * Records a playtest's sound: Start connects a fresh mixer to the audio, AfterFrame renders one
 * frame from it into the file, and Stop ends the file. The mixer doubles as the running flag, so
 * the last two do nothing without it. The sizes are known only at the end, so Stop overwrites the
 * header that Start wrote.
 */
#include "platform/playtest/recording.h"

#include "platform/audio/audio.h"
#include "platform/core/global.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"

namespace {

constexpr int kSamplesInFrame = static_cast<int>(kSampleRate * Playtest::kFrameSeconds);

/// Of a file with so many bytes of 16-bit stereo.
struct WavHeader {
  // The first size leaves out the 8 bytes up to its own end: 44 - 8 = 36, so 1000 bytes of samples
  // give 1036.
  explicit WavHeader(uint32_t bytes) : fileSize(36 + bytes), dataSize(bytes) {}

  char riff[4] = {'R', 'I', 'F', 'F'};
  uint32_t fileSize;
  char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
  uint32_t formatSize = 16;
  uint16_t format = 1, channels = 2;
  uint32_t rate = kSampleRate, bytesInSecond = 4 * kSampleRate;
  uint16_t blockSize = 4, bits = 16;
  char data[4] = {'d', 'a', 't', 'a'};
  uint32_t dataSize;
};
// The struct goes to the file as raw memory, so padding would shift its fields.
static_assert(sizeof(WavHeader) == 44);

void Write(std::ofstream& file, const auto* from, size_t bytes) {
  file.write(reinterpret_cast<const char*>(from), static_cast<std::streamsize>(bytes));
}

}  // namespace

void Recording::Start(const std::string& path) {
  Stop();
  file.open(path, std::ios::binary);
  if (!file) throw std::runtime_error("Could not write " + path);
  const WavHeader header(0);
  Write(file, &header, sizeof header);
  mixer = std::make_shared<Mixer>();
  Audio::Connect(mixer);
}

void Recording::Stop() {
  if (!mixer) return;
  const WavHeader header(std::exchange(bytes, 0));
  file.seekp(0);
  Write(file, &header, sizeof header);
  file.close();
  mixer.reset();
}

void Recording::AfterFrame() {
  if (!mixer) return;
  std::array<float, 2 * kSamplesInFrame> samples;
  mixer->Render(samples);
  std::array<int16_t, samples.size()> rounded;
  std::ranges::transform(samples, rounded.begin(), [](float sample) {
    // Unclamped, a loud mix would overflow 16 bits; 2.0 becomes 32767 and 0.5 becomes 16384.
    return static_cast<int16_t>(std::lround(32767 * std::clamp(sample, -1.f, 1.f)));
  });
  Write(file, rounded.data(), sizeof rounded);
  bytes += sizeof rounded;
}

PLAYTEST_COMMAND(Record, "record FILE|off", "from here on, writes what is heard to a WAV file") {
  const std::string path = words.Word();
  if (path != "off") return Global<Recording>().Start(path);
  Global<Recording>().Stop();
  // Stop lets go of the recording's own reference, so the audio must drop the mixer here.
  Audio::Connect(nullptr);
}
