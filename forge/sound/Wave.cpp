#include "forge/sound/Wave.h"

#include <vorbis/vorbisenc.h>
#include <algorithm>
#include <stdexcept>

namespace Forge {

Rng::Rng(std::string_view name) : state(1469598103934665603u) {
  for (const char c : name) state = (state ^ uint8_t(c)) * 1099511628211u;
}
float Rng::operator()(float a, float b) {
  uint64_t z = (state += 0x9e3779b97f4a7c15u);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
  z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
  return a + (b - a) * float((z ^ (z >> 31)) >> 40) * 0x1p-24f;
}

void Mix(Wave& to, const Wave& from, float gain, double second) {
  const size_t at = Samples(second);
  if (to.size() < at + from.size()) to.resize(at + from.size());
  for (size_t i = 0; i < from.size(); i++) to[at + i] += gain * from[i];
}

void MixLooped(Wave& track, const Wave& sound, double second, float gain) {
  const int64_t n = int64_t(track.size());
  size_t at = size_t(((std::llround(second * SampleRate) % n) + n) % n);
  for (const float x : sound) {
    track[at] += gain * x;
    if (++at == track.size()) at = 0;
  }
}

void Resonate(Wave& track, const Body& body, float direct) {
  std::vector<BandPass> peaks(body.size());
  BandPass floor;
  FilterLooped(track, [&](float x) {
    floor(x, 70, 0.7f);
    float y = direct * floor.high;
    for (size_t i = 0; i < body.size(); i++) y += body[i].gain * peaks[i](x, body[i].hz, body[i].q);
    return y;
  });
}

Reverb::Reverb(const Room& room) : dampingHz(room.damping), blur{Wave(113), Wave(337), Wave(241), Wave(557)} {
  for (const float way : {1.f, 1.137f, 1.291f, 1.409f, 1.583f, 1.771f, 1.913f, 2.179f}) {
    keep[line.size()] = Decay(way * room.size / 343, room.decay);
    line.emplace_back(size_t(way * room.size / 343 * SampleRate) | 1);
  }
}

std::pair<float, float> Reverb::operator()(float x) {
  for (int i = 0; i < 4; i++) {  // all-pass filters that make single echoes diffuse
    float& old = blur[size_t(i)][blurAt[i]];
    const float now = x + 0.6f * old;
    x = old - 0.6f * now;
    old = now;
    if (++blurAt[i] == blur[size_t(i)].size()) blurAt[i] = 0;
  }
  float out[8], sum = 0;
  for (int i = 0; i < 8; i++) {
    out[i] = dull[i](line[size_t(i)][at[i]], dampingHz) * keep[i];
    sum += out[i];
  }
  for (int i = 0; i < 8; i++) {
    line[size_t(i)][at[i]] = x + out[i] - sum / 4;
    if (++at[i] == line[size_t(i)].size()) at[i] = 0;
  }
  return {out[0] - out[2] + out[4] - out[6], out[1] - out[3] + out[5] - out[7]};
}

Stereo WithReflections(const Wave& dry, float echo, const Room& room, Rng& rng) {
  Wave whole = dry;
  whole.resize(dry.size() + Samples(room.decay * 0.8f));
  Stereo out{whole, whole};
  float second = 0;
  for (int i = 0; i < 7; i++) {
    second += rng(0.5f, 1.5f) * room.size / 343;
    const float gain = echo * 0.55f / (1 + float(i) * 0.6f), side = rng(0.15f, 0.85f);
    LowPass far, further;
    const size_t at = Samples(second);
    for (size_t k = 0; k < dry.size() && at + k < whole.size(); k++) {
      const float x = gain * further(far(dry[k], 5000 / float(1 + i)), 9000 / float(1 + i));
      out.l[at + k] += x * (1 - side);
      out.r[at + k] += x * side;
    }
  }
  Reverb reverb(room);
  for (size_t i = 0; i < whole.size(); i++) {
    const auto [l, r] = reverb(whole[i]);
    out.l[i] += 0.35f * echo * l;
    out.r[i] += 0.35f * echo * r;
  }
  return out;
}

float Loudness(const Stereo& s, float window) {
  std::vector<double> sum(s.l.size() + 1);
  for (const Wave* w : {&s.l, &s.r}) {
    double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
    for (size_t i = 0; i < w->size(); i++) {
      const double a = double((*w)[i]) + 1.69065929318241 * a1 - 0.73248077421585 * a2;
      const double x = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
      const double b = x + 1.99004745483398 * b1 - 0.99007225036621 * b2, y = b - 2 * b1 + b2;
      a2 = a1;
      a1 = a;
      b2 = b1;
      b1 = b;
      sum[i + 1] += y * y;
    }
  }
  for (size_t i = 1; i < sum.size(); i++) sum[i] += sum[i - 1];
  const size_t block = Samples(window > 0 ? window : 0.4f), hop = Samples(window > 0 ? 0.001 : 0.1);
  std::vector<double> power;
  for (size_t i = 0; i == 0 || i + block < sum.size(); i += hop) {
    power.push_back((sum[std::min(i + block, sum.size() - 1)] - sum[i]) / double(block));
  }
  const auto db = [](double p) { return -0.691 + 10 * std::log10(p + 1e-12); };
  if (window > 0) return float(db(*std::max_element(power.begin(), power.end())));
  double gate = -70;
  for (int pass = 0; pass < 2; pass++) {
    double all = 0;
    int n = 0;
    for (const double p : power) {
      if (db(p) <= gate) continue;
      all += p;
      n++;
    }
    gate = n ? db(all / n) - (pass ? 0 : 10) : -70;
  }
  return float(gate);
}

void Normalize(Stereo& s, float lufs, float window) {
  constexpr float knee = 0.5f, top = 0.8f;
  const float gain = DbToGain(lufs - Loudness(s, window));
  for (Wave* w : {&s.l, &s.r}) {
    for (float& x : *w) {
      const float a = std::abs(x *= gain);
      if (a > knee) x = std::copysign(knee + (top - knee) * std::tanh((a - knee) / (top - knee)), x);
    }
  }
}

std::string EncodeOgg(const Stereo& s, float quality, bool loop) {
  const bool both = s.l != s.r;
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, both ? 2 : 1, SampleRate, quality))
    throw std::runtime_error("no Vorbis encoder for this rate");
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_block block;
  vorbis_analysis_init(&state, &info);
  vorbis_block_init(&state, &block);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);

  std::string out;
  ogg_page page;
  const auto keep = [&] {
    out.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
    out.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
  };
  ogg_packet head, comments, codes;
  vorbis_analysis_headerout(&state, &comment, &head, &comments, &codes);
  for (ogg_packet* packet : {&head, &comments, &codes}) ogg_stream_packetin(&stream, packet);
  while (ogg_stream_flush(&stream, &page)) keep();

  // For a loop, the encoder also gets some samples before its start and after its end, since the seam clicks otherwise.
  // The packets of that run-up are dropped except for one, which a decoder needs to start. The first page says where it
  // ends, so the decoder skips what is before the loop.
  const int64_t length = int64_t(s.l.size()), early = loop ? 8192 : 0;
  struct Packet {
    std::string bytes;
    int64_t end;
  };
  std::vector<Packet> packets;
  const auto drain = [&] {
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet))
        packets.push_back({{reinterpret_cast<char*>(packet.packet), size_t(packet.bytes)}, packet.granulepos - early});
    }
  };
  constexpr int64_t piece = 4096;
  for (int64_t at = -early; at < length + early; at += piece) {
    const int64_t n = std::min(piece, length + early - at);
    float** buffer = vorbis_analysis_buffer(&state, int(n));
    for (int64_t i = 0; i < n; i++) {
      const size_t k = size_t(((at + i) % length + length) % length);
      buffer[0][i] = s.l[k];
      if (both) buffer[1][i] = s.r[k];
    }
    vorbis_analysis_wrote(&state, int(n));
    drain();
  }
  vorbis_analysis_wrote(&state, 0);
  drain();

  size_t first = 0;
  while (loop && packets[first + 1].end <= 0) first++;
  for (size_t i = first; i < packets.size(); i++) {
    const bool last = packets[i].end >= length || i + 1 == packets.size();
    ogg_packet packet{};
    packet.packet = reinterpret_cast<unsigned char*>(packets[i].bytes.data());
    packet.bytes = long(packets[i].bytes.size());
    packet.granulepos = std::clamp<int64_t>(packets[i].end, 0, length);
    packet.packetno = int64_t(3 + i - first);
    packet.e_o_s = last;
    ogg_stream_packetin(&stream, &packet);
    while (loop && i == first + 1 ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) keep();
    if (last) break;
  }
  while (ogg_stream_flush(&stream, &page)) keep();
  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return out;
}

}  // namespace Forge
