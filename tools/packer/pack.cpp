#include "tools/packer/pack.h"

#include <algorithm>
#include <mutex>

#include "engine/core/log.h"
#include "engine/store/archive.h"
#include "engine/store/files.h"
#include "tools/packer/atlas.h"
#include "tools/packer/clip.h"
#include "tools/packer/writer.h"

namespace packer {

namespace fs = std::filesystem;
using engine::ArchiveEntry;
using engine::Join;

namespace {

std::string ToCbor(const Data& data) {
  std::string bytes;
  Data::to_cbor(data, bytes);
  return bytes;
}

class PackageMaker {
 public:
  explicit PackageMaker(const PackOptions& options)
      : options_(options),
        own_(ReadOwnContent()),
        shared_(IsCommon() ? Content({}, mistakes_) : Content(options.common, mistakes_)),
        common_(IsCommon() ? own_ : shared_),
        settings_(ReadSettings()),
        colors_(ReadYaml(options.common / "colors.yaml", nullptr, mistakes_), settings_.Find("theme"),
                mistakes_),
        library_(own_, common_, mistakes_),
        writer_(library_, colors_, mistakes_),
        cache_(options.cache) {}

  std::vector<std::string> Make() {
    PackScenes();
    PackAssets();
    PackBorrowed();
    PackPictures();
    if (!mistakes_.Any()) Write();
    return mistakes_.List();
  }

 private:
  Content ReadOwnContent() {
    Content content(options_.content, mistakes_);
    for (const auto& [kit, folder] : options_.kits) content.Include(kit, folder, mistakes_);
    return content;
  }
  bool IsCommon() const {
    return fs::weakly_canonical(options_.content) == fs::weakly_canonical(options_.common);
  }

  Value ReadSettings() {
    const fs::path file = options_.content / "package.yaml";
    if (!fs::exists(file)) return {};
    Value settings = ReadYaml(file, &own_, mistakes_);
    std::vector<std::string> known{"name", "theme", "scenes", "preferences"};
    for (const auto& [kit, folder] : options_.kits) known.push_back(kit);
    // A game may have settings of its own; one that is nearly a known one is misspelt.
    for (const Value::Member& setting : settings.members) {
      const std::string hint = Hint(setting.key, known);
      const bool isKnown = std::find(known.begin(), known.end(), setting.key) != known.end();
      if (!isKnown && !hint.empty())
        mistakes_.Add(setting.place, Join("expected a known setting, found \"", setting.key, "\"", hint));
    }
    return settings;
  }
  std::string Name() const {
    const Value* name = settings_.Find("name");
    return name ? name->text : options_.out.stem().string();
  }

  // In the order of package.yaml, or else by name.
  void PackScenes() {
    std::vector<std::string> names;
    for (const Source& scene : own_.Scenes()) names.push_back(scene.name);
    if (const Value* wanted = settings_.Find("scenes")) {
      std::vector<std::string> ordered;
      for (const Value& name : wanted->items) {
        if (std::find(names.begin(), names.end(), name.text) == names.end()) {
          mistakes_.Add(name.place, Join("expected a scene, found ", name.Shown(), Hint(name.text, names)));
        }
        ordered.push_back(name.text);
      }
      for (const Source& scene : own_.Scenes()) {
        if (std::find(ordered.begin(), ordered.end(), scene.name) == ordered.end()) {
          mistakes_.Add(wanted->place, Join("expected all scenes, found no \"", scene.name, "\""));
        }
      }
      names = std::move(ordered);
    }
    index_["scenes"] = names;
    for (const Source& scene : own_.Scenes()) {
      Value source = ReadYaml(scene.file, &own_, mistakes_);
      auto roots = TreeBuilder(library_, mistakes_).BuildScene(source);
      Add("scenes/" + scene.name, ToCbor(writer_.Scene(roots)));
    }
  }

  void PackAssets() {
    const std::vector<Source>& sources = own_.Assets();
    std::vector<Data> described(sources.size());
    std::vector<std::optional<ArchiveEntry>> files(sources.size());
    // Sounds take long when they are new.
    InParallel(sources.size(), [&](size_t i) {
      if (sources[i].kind != Source::Kind::kClip) return;
      Guard(sources[i], [&] {
        PackedClip clip = MakeClip(sources[i].file, cache_);
        std::string file = Join("files/", sources[i].name, ".", clip.ending);
        described[i] = {
            {"name", sources[i].name}, {"kind", "clip"}, {"file", file}, {"seconds", clip.seconds}};
        files[i] = ArchiveEntry{file, std::move(clip.bytes), clip.ending != "ogg"};
      });
    });
    for (size_t i = 0; i < sources.size(); ++i) {
      const Source& source = sources[i];
      Data& asset = described[i];
      const std::string file = Join("files/", source.name, ".", source.ending);
      switch (source.kind) {
        case Source::Kind::kObject:
          PackTemplate(source, source.name);
          continue;
        case Source::Kind::kAnimation: {
          Value written = ReadYaml(source.file, &own_, mistakes_);
          asset = {{"name", source.name}, {"kind", "animation"}, {"content", writer_.AnimationClip(written)}};
          break;
        }
        case Source::Kind::kText:
          asset = {{"name", source.name}, {"kind", "text"}, {"file", file}};
          files[i] = ArchiveEntry{file, source.text ? *source.text : engine::ReadFile(source.file.string())};
          break;
        case Source::Kind::kSprite:
          asset = {{"name", source.name}, {"kind", "sprite"}};
          break;
        default:
          break;
      }
      if (files[i]) entries_.push_back(std::move(*files[i]));
      assets_.push_back(std::move(asset));
    }
  }

  void PackTemplate(const Source& source, const std::string& name) {
    const std::string file = Join("files/", name, ".object");
    assets_.push_back({{"name", name}, {"kind", "object"}, {"file", file}});
    Add(file, ToCbor(writer_.Template(library_.TemplateTree(source))));
  }
  void PackBorrowed() {
    // Each may refer to further ones.
    for (size_t i = 0; i < library_.Borrowed().size(); ++i) {
      const Source& source = *library_.Borrowed()[i];
      PackTemplate(source, "common/" + source.name);
    }
  }

  void PackPictures() {
    std::vector<const Source*> sources;
    for (const Source& source : own_.Assets()) {
      if (source.kind == Source::Kind::kSprite) sources.push_back(&source);
    }
    std::vector<DrawnPicture> pictures(sources.size());
    InParallel(sources.size(), [&](size_t i) {
      Guard(*sources[i], [&] { pictures[i] = DrawPicture(sources[i]->file, cache_); });
    });
    if (mistakes_.Any()) return;
    AtlasPlan plan = PlanAtlases(pictures);
    std::vector<ArchiveEntry> sheets(plan.sheets.size() * kDensities.size());
    InParallel(sheets.size(), [&](size_t i) {
      const size_t atlas = i / kDensities.size(), density = i % kDensities.size();
      sheets[i] = {Join("atlas-", atlas, "@", kDensities[density], ".png"),
                   DrawAtlas(pictures, plan, int(atlas), density, cache_), false};
    });
    std::move(sheets.begin(), sheets.end(), std::back_inserter(entries_));
    index_["atlases"] = Data::array();
    for (const AtlasSheet& sheet : plan.sheets)
      index_["atlases"].push_back({{"size", {sheet.width, sheet.height}}});
    size_t next = 0;
    for (Data& asset : assets_) {
      if (asset["kind"] != "sprite") continue;
      const DrawnPicture& picture = pictures[next];
      const AtlasPlace& place = plan.places[next++];
      const PictureFrame& frame = picture.frame;
      asset["atlas"] = place.atlas;
      asset["place"] = {place.x, place.y, picture.width, picture.height};
      asset["size"] = {frame.size.x, frame.size.y};
      asset["trimmed"] = {picture.x, frame.size.y - float(picture.y + picture.height), picture.width,
                          picture.height};
      if (frame.slices != std::array<float, 4>{}) asset["slices"] = frame.slices;
      if (frame.pivot != engine::Vec2{0.5f, 0.5f}) asset["pivot"] = {frame.pivot.x, frame.pivot.y};
    }
  }

  void Write() {
    Data settings = settings_.IsNone() ? Data::object() : settings_.ToData();
    settings["colors"] = IsCommon() ? colors_.AllAsData() : colors_.ThemeAsData();
    index_["name"] = Name();
    index_["settings"] = std::move(settings);
    index_["assets"] = assets_;
    entries_.insert(entries_.begin(), {"package", ToCbor(index_)});
    engine::WriteArchive(options_.out.string(), entries_);
    if (options_.download.empty()) return;
    const fs::path zip = options_.download / (Name() + ".zip");
    fs::remove(zip);
    if (index_["scenes"].empty()) return;  // nothing to play yet
    fs::create_directories(options_.download);
    engine::WriteArchive(
        zip.string(), {{Join(Name(), "/", Name(), ".pack"), engine::ReadFile(options_.out.string()), false}});
  }

  void Add(std::string name, std::string bytes) { entries_.push_back({std::move(name), std::move(bytes)}); }
  // What goes wrong with one source is a mistake in it.
  template <class Work>
  void Guard(const Source& source, const Work& work) {
    try {
      work();
    } catch (const std::exception& error) {
      std::lock_guard lock(mutex_);
      // Some name their file and line already.
      std::string text = error.what(), file = source.file.string();
      int line = 0;
      if (text.starts_with(file + ":")) {
        text.erase(0, file.size() + 1);
        line = std::atoi(text.c_str());
        text.erase(0, text.find_first_not_of("0123456789: "));
      }
      mistakes_.Add({file, line}, text);
    }
  }

  const PackOptions& options_;
  Mistakes mistakes_;
  std::mutex mutex_;
  Content own_, shared_;
  const Content& common_;
  Value settings_;
  Colors colors_;
  Library library_;
  Writer writer_;
  Cache cache_;
  Data index_ = Data::object();
  std::vector<Data> assets_;
  std::vector<ArchiveEntry> entries_;
};

void Describe(std::string& text, const engine::ValueKind& kind) {
  text += Join(" ", int(kind.form), engine::detail::ReadableName(*kind.type), kind.length);
  if (kind.element) Describe(text, *kind.element);
}

}  // namespace

std::vector<std::string> Pack(const PackOptions& options) { return PackageMaker(options).Make(); }

std::vector<fs::path> FoldersOf(const PackOptions& options) {
  std::vector<fs::path> folders{options.content, options.common};
  for (const auto& [kit, folder] : options.kits) folders.push_back(folder);
  return folders;
}

std::string StampOf(const PackOptions& options) {
  std::string all = PACKER_VERSION;
  for (const fs::path& folder : FoldersOf(options)) {
    for (const fs::path& file : FilesBelow(folder)) {
      all += Join(file.string(), " ", fs::file_size(file), " ",
                  fs::last_write_time(file).time_since_epoch().count(), "\n");
    }
  }
  std::vector<std::string> classes;
  for (const engine::Type* type : engine::Types::All()) {
    std::string text = type->name + (type->create ? "*" : "");
    if (const engine::Type* base = type->Base()) text += ":" + base->name;
    for (const engine::Field& field : type->fields) Describe(text += " " + field.name, *field.kind);
    for (const engine::Method& method : type->methods) {
      text += Join(" ", method.name, "()");
      for (const engine::ValueKind* parameter : method.parameters) Describe(text, *parameter);
    }
    for (const auto& [name, value] : type->values) text += Join(" ", name, value);
    classes.push_back(std::move(text));
  }
  std::sort(classes.begin(), classes.end());
  for (const std::string& text : classes) all += text + "\n";
  return Fingerprint(all);
}

}  // namespace packer
