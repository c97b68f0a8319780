#include "engine/web/Web.h"
#include "game/events/ApplicationEvents.h"
#include "game/state/GeoInformationController.h"
#include "game/state/LocaleController.h"
#include "game/state/SettingsController.h"
#include "tests/game/state/StateTest.h"

namespace Verdalis {
namespace {

using engine::Language;
using testing::ElementsAre;
using testing::HasSubstr;

struct LocaleTest : StateTest {
  LocaleController Locale{*this, Configs};

  LocaleTest() {
    Configs.Edit<LocaleConfig>("English").Translations = {{"Hello", "Hello"},
                                                          {"OnlyEnglish", "Sheep"},
                                                          {"Common.TimeMinutes", "m"},
                                                          {"Common.TimeHours", "h"},
                                                          {"Sum", "{0} and {1}, {{together}}"}};
    Configs.Edit<LocaleConfig>("German").Translations = {{"Hello", "Hallo"}, {"Empty", ""}};
    Locale.PostLoad();
  }
};

TEST_F(LocaleTest, TextsAreThoseOfTheLanguage) {
  Listen<Events::Settings_LanguageChanged>();
  Locale.SetCurrentLocale(Language::German);
  EXPECT_THAT(WhatHappened(), ElementsAre("Settings_LanguageChanged", "save"));
  EXPECT_EQ(Locale.Trans("Hello"), "Hallo");
  EXPECT_EQ(Locale.Trans("OnlyEnglish"), "---");  // English doesn't fill the gaps
  EXPECT_EQ(Locale.Trans("Empty"), "---");
  EXPECT_EQ(Locale.TransWithFallback("Empty", "Hello"), "Hallo");
  EXPECT_EQ(Locale.TransWithFallback("Empty", "Missing"), "---");

  Locale.SetCurrentLocale(Language::French);  // has no texts at all
  EXPECT_EQ(Locale.Trans("OnlyEnglish"), "Sheep");
}

TEST_F(LocaleTest, TextsTakeArguments) {
  EXPECT_EQ(Locale.TransFormat("Sum", 1, "two"), "1 and two, {together}");
  EXPECT_EQ(Locale.TransFormat("Hello"), "Hello");
  EXPECT_EQ(Locale.TransFormat("Sum", 1), "---");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Format error")));

  std::pair<float, std::string> times[] = {{59.9F, "59m"}, {60, "1h"}, {61, "1h 01m"}, {150, "2h 30m"}, {0, "0m"}};
  for (const auto& [minutes, text] : times) EXPECT_EQ(Locale.FormatTimeMinutes(VQ::TimeDelta::FromMin(minutes)), text);
}

TEST_F(LocaleTest, TheLanguageIsSavedAndAlwaysASupportedOne) {
  Locale.SetCurrentLocale(Language::Chinese);
  EXPECT_EQ(SavedBy(Locale), "<save current_locale=\"ChineseSimplified\"/>");
  std::pair<std::string, Language> saves[] = {{"<l current_locale=\"Korean\"/>", Language::Korean},
                                              {"<l current_locale=\"Ukrainian\"/>", Language::English},
                                              {"<l current_locale=\"Klingon\"/>", Language::English},
                                              {"<l/>", Language::English}};
  for (const auto& [save, language] : saves) {
    LocaleController loaded(*this, Configs);
    LoadInto(loaded, save);
    EXPECT_EQ(loaded.CurrentLocale(), language) << save;
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("'Klingon'")));
}

TEST_F(LocaleTest, SettingsStepThroughTheLanguagesThatHaveTextsAndTellOfRealChanges) {
  Configs.Edit<LocaleConfig>("Russian").Translations = {{"Hello", "Привет"}};
  SettingsController settings(*this, Locale);
  Locale.SetCurrentLocale(Language::German);
  for (Language next : {Language::Russian, Language::English, Language::German}) {
    settings.ChangeLocale();
    EXPECT_EQ(Locale.CurrentLocale(), next);
  }

  WhatHappened();
  Listen<Events::Settings_SoundChanged, Events::Settings_MusicChanged>();
  settings.SetSoundsEnabled(true);
  settings.SetMusicEnabled(false);
  settings.SetNotificationsEnabled(false);
  EXPECT_THAT(WhatHappened(), ElementsAre("Settings_MusicChanged"));
  EXPECT_EQ(SavedBy(settings), "<save sound=\"true\" music=\"false\" notifications=\"false\"/>");
  SettingsController loaded(*this, Locale);
  LoadInto(loaded, "<s sound=\"False\"/>");
  EXPECT_FALSE(loaded.SoundsEnabled());
  EXPECT_TRUE(loaded.MusicEnabled() && loaded.NotificationsEnabled());
}

TEST_F(StateTest, OnlyAGoodAnswerChangesTheCountry) {
  Connect();
  struct {
    engine::HttpResponse Response;
    std::string Country;
  } cases[] = {
      {{.Status = 200, .Body = R"({"country_code": "DE", "city": "Bonn"})"}, "DE"},
      {{.Status = 200, .Body = R"({"error": true, "reason": "RateLimited"})"}, "BR"},
      {{.Status = 429, .Body = R"({"country_code": "US"})"}, "BR"},
      {{.Status = 200, .Body = "<html>"}, "BR"},
      {{.ConnectionFailed = true}, "BR"},
  };
  for (const auto& [response, country] : cases) {
    engine::Web::Script([&](const engine::HttpRequest&) { return response; });
    GeoInformationController geo(*this);
    LoadInto(geo, "<g user_country=\"BR\"/>");
    geo.RequestCountry();
    Frame();
    Frame();
    EXPECT_EQ(geo.GetUserCountry(), country) << response.Body;
  }
  engine::Web::Script(nullptr);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("parse_error")));
}

}  // namespace
}  // namespace Verdalis
