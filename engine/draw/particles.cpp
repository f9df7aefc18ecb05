#include "engine/draw/particles.h"

#include "engine/app.h"

namespace engine {

namespace {

// What is drawn when no picture is given: a white dot with a soft edge.
const Ref<Sprite>& Dot() {
  static const PerApp<Ref<Sprite>> dot;
  if (*dot) return *dot;
  constexpr int kSize = 32;
  Picture picture{kSize, kSize, std::vector<uint8_t>(size_t(kSize) * kSize * 4, 255)};
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      float edge =
          float(kSize) / 2 - 1 - Distance({float(x) + 0.5f, float(y) + 0.5f}, Vec2{kSize, kSize} / 2);
      picture.pixels[size_t(y * kSize + x) * 4 + 3] = uint8_t(std::clamp(edge + 0.5f, 0.0f, 1.0f) * 255);
    }
  }
  *dot = picture.ToSprite();
  return *dot;
}

}  // namespace

Random& Particles::Chance() {
  if (!chance_) {
    static PerApp<uint64_t> effects{0};
    Random copy = Dice();  // its next number stays where it is
    chance_.emplace(copy.Next() + ++*effects);
  }
  return *chance_;
}

void Particles::Play() {
  time_ = owed_ = 0;
  isRunning_ = true;
  hasEnded_ = false;
  EmitBetween(-1, 0);
}
void Particles::Stop() { isRunning_ = false; }
void Particles::Clear() { flying_.clear(); }
void Particles::Emit(int count) {
  for (int i = 0; i < count; ++i) Start(0);
  if (count > 0) hasEnded_ = false;
}

void Particles::OnEnable() {
  if (playsOnEnable) Play();
}
void Particles::OnDisable() {
  Stop();
  Clear();
}

// Whatever is due after `from`, up to and with `to`.
void Particles::EmitBetween(float from, float to) {
  for (const Burst& burst : bursts) {
    if (burst.at > from && burst.at <= to) Emit(burst.count);
  }
  if (from < 0) return;
  owed_ += (to - from) * rate * std::max(rateFactor, 0.0f);
  int due = int(owed_ + 1e-3f);  // whole ones that rounding has kept just short of it, too
  owed_ -= float(due);
  // Spread over the frame, or a fast stream comes in clouds.
  for (int i = 0; i < due; ++i) Start((to - from) * (float(i) + 0.5f) / float(due));
}

void Particles::Start(float age) {
  if (Count() >= most) return;
  Random& chance = Chance();
  auto among = [&](Vec2 range) { return chance.Float(range.x, range.y); };
  Vec2 at;
  float way = direction + spread * (chance.Float() - 0.5f);
  if (shape == Shape::kBox) {
    at = shapeSize * Vec2{chance.Float() - 0.5f, chance.Float() - 0.5f};
  } else if (shape != Shape::kPoint) {
    way = chance.Float(0, 360);
    float reach = shape == Shape::kRing ? 1 : std::sqrt(chance.Float());
    at = Vec2{1, 0}.Rotated(way) * (shapeSize / 2) * reach;
  }
  Particle particle;
  particle.at = at;
  particle.velocity = Vec2{among(speed), 0}.Rotated(way);
  particle.age = 0;
  particle.life = std::max(among(life), 1e-3f);
  particle.size = among(size);
  particle.angle = among(angle);
  particle.spin = among(spin);
  particle.color = colors.empty() ? kWhite : chance.Pick(colors);
  particle.sprite = sprites.empty() ? uint16_t(0) : uint16_t(chance.Below(int(sprites.size())));
  if (staysInWorld) {
    const Matrix& world = object->WorldMatrix();
    particle.at = world * particle.at;
    particle.velocity = world.Turned(particle.velocity);
    particle.size *= std::abs(world.Scale().y);
    particle.angle += world.Angles().z;
  }
  particle.at += particle.velocity * age;
  particle.age = age;
  flying_.push_back(particle);
}

void Particles::Advance(float step) {
  Vec3 pull = staysInWorld ? Vec3(gravity) * object->WorldMatrix().Scale().y : Vec3(gravity);
  float kept = std::exp(-drag * step);
  std::erase_if(flying_, [&](Particle& particle) {
    particle.velocity = particle.velocity * kept + pull * step;
    particle.at += particle.velocity * step;
    particle.angle += particle.spin * step;
    return (particle.age += step) >= particle.life;
  });
}

void Particles::OnLateFrame() {
  const float step = inRealTime ? Time().realStep : Time().step;
  if (step <= 0 || hasEnded_) return;
  Advance(step);
  if (isRunning_) {
    float end = time_ + step;
    EmitBetween(time_, std::min(end, duration));
    time_ = end;
    if (time_ >= duration && loops && duration > 0) {
      time_ -= duration;
      EmitBetween(-1, time_);
    } else if (time_ >= duration) {
      isRunning_ = false;
    }
  }
  if (isRunning_ || !flying_.empty()) return;
  hasEnded_ = true;
  if (atEnd == AtEnd::kSwitchOff) object->SetActive(false);
  if (atEnd == AtEnd::kDestroy) object->Destroy();
}

void Particles::Draw(Painter& painter, Color tint) {
  const Ref<Sprite>& dot = Dot();
  const Matrix& own = object->WorldMatrix();
  for (const Particle& particle : flying_) {
    const Sprite* sprite = particle.sprite < sprites.size() ? sprites[particle.sprite].Get() : dot.Get();
    if (!sprite || sprite->size.y <= 0) continue;
    float t = particle.age / particle.life;
    Color color = tint * particle.color;
    if (tints.Stops().empty()) color.a *= std::min(1.0f, (1 - t) * 3);
    else color = color * tints.At(t);
    float unit = particle.size * sizes.At(t) / sprite->size.y;
    if (unit <= 0) continue;
    Matrix matrix = Matrix::Of(particle.at, {0, 0, particle.angle}, {unit, unit, 1});
    if (!staysInWorld) matrix = own * matrix;
    const Rect& held = sprite->trimmed;
    Vec2 corner = held.Min() - sprite->size / 2;
    painter.Quad(sprite->texture.Get(), matrix, {corner.x, corner.y, held.width, held.height}, sprite->uv,
                 color);
  }
}

REGISTER_RECORD(Particles::Burst, at, count);
REGISTER_ENUM(Particles::Shape, kPoint, kDisc, kRing, kBox);
REGISTER_ENUM(Particles::AtEnd, kNothing, kSwitchOff, kDestroy);
REGISTER(Particles, sprites, duration, loops, playsOnEnable, inRealTime, rate, rateFactor, bursts, most,
         atEnd, shape, shapeSize, direction, spread, staysInWorld, life, speed, size, angle, spin, colors,
         gravity, drag, sizes, tints, Play, Stop, Clear, Emit);

}  // namespace engine
