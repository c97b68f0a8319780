#include "engine/device/Device.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/SettingsStore.h"
#include "engine/frames/Frames.h"

namespace engine {
namespace {

struct UserLocale {
  std::string Language, Country;
};

UserLocale Locale() {
  std::unique_ptr<SDL_Locale, decltype(&SDL_free)> preferred(SDL_GetPreferredLocales(), &SDL_free);
  if (!preferred || !preferred->language) return {"en", ""};
  return {preferred->language, preferred->country ? preferred->country : ""};
}

Language UserLanguage() {
  static const std::map<std::string_view, Language> languages = {
      {"en", Language::English}, {"ru", Language::Russian},  {"pt", Language::Portuguese}, {"es", Language::Spanish},
      {"it", Language::Italian}, {"fr", Language::French},   {"ja", Language::Japanese},   {"ko", Language::Korean},
      {"de", Language::German},  {"uk", Language::Ukrainian}};
  const auto [language, country] = Locale();
  if (language == "zh") {
    bool isTraditional = country == "TW" || country == "HK" || country == "MO";
    return isTraditional ? Language::ChineseTraditional : Language::ChineseSimplified;
  }
  auto found = languages.find(language);
  return found == languages.end() ? Language::Unknown : found->second;
}

// Whether any way leads out of this machine; whoever needs to know more has to send a request.
Reachability AskForNetwork() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Reachability::NotReachable;
  std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(all, &freeifaddrs);
  for (const ifaddrs* each = all; each; each = each->ifa_next) {
    bool hasAddress = each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
    if (hasAddress && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK))
      return Reachability::LocalNetwork;
  }
  return Reachability::NotReachable;
}

// The game wants to know in every frame, and the machine needs a while to say it.
Reachability NetworkNow() {
  constexpr double Period = 1;
  static double lastTime = -Period;
  static Reachability last;
  if (Clock::SinceStart() - lastTime >= Period) {
    last = AskForNetwork();
    lastTime = Clock::SinceStart();
  }
  return last;
}

// Not among the settings: the game can delete those.
std::string LastingId() {
  static std::filesystem::path knownFile;
  static std::string id;
  std::filesystem::path file = Files::DataFolder() / "device.id";
  if (file == knownFile) return id;
  id.clear();
  if (std::filesystem::exists(file)) Guarded([&] { id = Files::Read(file); });
  if (id.empty()) {
    std::array<std::byte, 16> bytes;
    Random::Bytes(bytes);
    for (std::byte each : bytes)
      for (int shift : {4, 0}) id += "0123456789abcdef"[std::to_integer<int>(each) >> shift & 15];
    Guarded([&] { Files::Write(file, id, {.Flush = true, .Backup = {}}); });
  }
  knownFile = file;
  return id;
}

utsname System() {
  utsname names{};
  uname(&names);
  return names;
}

// Nothing but a plain web address may reach the program that opens it.
bool IsWebAddress(const std::string& address) {
  std::string start = ToLower(address.substr(0, 8));
  return (start.starts_with("http://") || start == "https://") &&
         std::ranges::all_of(address, [](char c) { return c > ' ' && c < 127 && c != '"' && c != '\'' && c != '\\'; });
}

bool OpenInBrowser(const std::string& address) {
  if (!IsWebAddress(address)) {
    Console::Write(LogType::Warning, {}, Format("'{0}' is no web address and was not opened", address));
    return false;
  }
  return SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace

Device Device::Desktop() {
  return {
      .Platform =
          [] {
            engine::Platform platform = engine::Platform::Android;
            Parse(SettingsStore::GetText("platform"), platform);
            return platform;
          },
      .Language = &UserLanguage,
      .LanguageCode = [] { return Locale().Language; },
      .SafeArea =
          [] {
            return Rect{0, 0, Screen::Size().X, Screen::Size().Y};
          },
      .Reachability = &NetworkNow,
      .Memory = [] { return static_cast<uint64_t>(SDL_GetSystemRAM()) << 20; },
      .FreeStorage = [] { return static_cast<uint64_t>(std::filesystem::space(Files::DataFolder()).available); },
      .TotalStorage = [] { return static_cast<uint64_t>(std::filesystem::space(Files::DataFolder()).capacity); },
      .Id = &LastingId,
      .Model = [] { return std::string(System().machine); },
      .OperatingSystem = [] { return Format("{0} {1}", System().sysname, System().release); },
      .IsInstalled = [](const std::string&) { return false; },  // the other apps are for phones
      .Open = &OpenInBrowser,
      .Quit = &Frames::Quit,
  };
}

Device& Device::Current() {
  static Device current = Desktop();
  return current;
}

void StartDevice(bool isHeadless) {
  Device& device = Device::Current() = Device::Desktop();
  // Threads ask for it too, and only this one may read the settings.
  device.Platform = [platform = device.Platform()] { return platform; };
  if (!isHeadless) return;
  device.Language = [] { return Language::English; };
  device.LanguageCode = [] { return std::string("en"); };
  device.Open = &IsWebAddress;
  device.Reachability = [] { return Reachability::NotReachable; };
}

}  // namespace engine
