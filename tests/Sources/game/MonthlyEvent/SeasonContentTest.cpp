// Configs of seasons, and what they have to download.
#include "Sources/game/Services/EventManager.h"
#include "packages/base/Runtime/Serialization/JsonExtensions.h"
#include "tests/Sources/game/MonthlyEvent/SeasonTest.h"

using enum Ortavia::Velodash::ContentDownloadStatus;
using RiruzuraVozav::Bundles::ProcessStatus;

static std::string WithContent(const std::string& more = "") {
  // Gives the fields without the outer braces, so that a caller can put others around them.
  // Whatever is passed in more goes behind the last field and has to begin with a comma.
  return R"("eventId": "June", "startDate": "2027-06-01 00:00", "endDate": "2027-06-30 23:59",
            "stepsConfigs": {"0": {}}, "contentLabels": ["a", "b"])" +
         more;
}
static Ref<IEventContentHandle> HandleOf(const Ref<DefaultMonthlyEvent>& season) {
  return The::MonthlyEventContentService()->GetHandle(season->UntypedConfig());
}

TEST_F(SeasonTest, ASeasonWaitsForItsContent) {
  bundles->sizes = {{"a", 30}, {"b", 12}};
  Play({WithContent()}, "2027-06-25T00:00:00");
  ASSERT_TRUE(season());
  EXPECT_EQ(season()->State(), MonthlyEventState::WaitingForContent);
  const Ref<IEventContentHandle> content = HandleOf(season());
  // The sizes of both labels are added: 30 + 12.
  EXPECT_EQ(content->DownloadSizeBytes(), 42);
  std::string told;
  auto completed = The::EventManager()->Bus().Subscribe<MonthlyEventContentDownloadCompleted>(
      {season(),
       [&](const MonthlyEventContentDownloadCompleted& end) { told += end.Success ? "yes " : "no "; }});

  // Whatever ends a download, it may begin again.
  for (auto [end, status] : {std::pair(ProcessStatus::Failed, NoConnection),
                             {ProcessStatus::Cancelled, NotDownloaded},
                             {ProcessStatus::Ready, NoConnection}}) {
    // A process that ends as Ready has not completed, so it counts like a failed one. Only
    // Cancelled leads back to NotDownloaded.
    content->StartDownloadAsync().Forget();
    EXPECT_EQ(content->CurrentStatus(), Downloading);
    auto& process = *bundles->processes.back();
    // The status must be set before the event, because whoever waits for the end reads it
    // afterwards. The two frames let the waiting code run on.
    process.status = end;
    process.ended.Set();
    Frames(2);
    EXPECT_EQ(content->CurrentStatus(), status);
  }
  content->StartDownloadAsync().Forget();
  // Cancelling through the handle must give the same status as a process that was cancelled.
  content->CancelDownload();
  Frames(2);
  EXPECT_EQ(content->CurrentStatus(), NotDownloaded);
  // Three ends in the loop and one cancellation, each told exactly once.
  EXPECT_EQ(told, "no no no no ");

  content->StartDownloadAsync().Forget();
  bundles->processes.back()->End(ProcessStatus::Completed);
  Frames(2);
  // The season begins by itself once its content is there, without a return to the start screen.
  EXPECT_TRUE(season()->IsActive());
  EXPECT_TRUE(season()->IsCatchUpActive());
  EXPECT_EQ(told, "no no no no yes ");
}

TEST_F(SeasonTest, TheStartWaitsForNoSlowNetwork) {
  // Nothing has to be downloaded, but the answer that says so takes 60 seconds.
  bundles->sizes = {{"a", 0}, {"b", 0}};
  bundles->secondsForSizes = 60;
  // Measured in real time: Play has to return although the sizes are still unknown, and the season
  // begins when they come.
  const double before = Time::Real();
  Play({WithContent()}, "2027-06-25T00:00:00");
  EXPECT_LT(Time::Real() - before, 1.5);
  EXPECT_EQ(season()->State(), MonthlyEventState::WaitingForContent);
  Seconds(60);
  EXPECT_TRUE(season()->IsActive());
}

TEST_F(SeasonTest, WhoNeverGetsTheContentMissesTheSeason) {
  bundles->knowsSizes = false;
  Play({WithContent()}, "2027-06-25T00:00:00");
  EXPECT_EQ(HandleOf(season())->CurrentStatus(), NoConnection);
  // The season ended on 30 June, so its place is empty at the next look, although it never began
  // for this player.
  SetTime("2027-07-25T00:00:00");
  ShowStartScreen();
  EXPECT_FALSE(season());
}

TEST_F(SeasonTest, AnOldGameIsTooOldForSomeSeasons) {
  DeviceProfile device = Device::Profile();
  bundles->sizes = {{"a", 0}};  // nobody knows "b": it counts as there
  struct Case {
    const char *game, *wanted;
    ContentDownloadStatus status;
  };
  // The parts are compared as numbers, so 1.9.5 is older than 1.10. A missing third part counts as
  // less than 0, which makes 1.10 older than 1.10.0 but not the reverse. A wanted version that
  // cannot be read demands nothing.
  const std::vector<Case> cases = {{"1.9.5", "1.10", UpdateRequired},
                                   {"1.10", "1.10.0", UpdateRequired},
                                   {"1.10.0", "1.10", Ready},
                                   {"1.9.5", "new", Ready}};
  for (const Case& c : cases) {
    device.version = c.game;
    Device::SetProfile(device);
    auto config = json::Read<Ref<MonthlyEventConfigData>>(
        R"({"eventType": "default", )" + WithContent(Format(R"(, "minAppVersion": "{0}")", c.wanted)) + "}");
    auto handle = New<EventContentHandle>(config, bundles, New<MonthlyEventsBank>());
    handle->RefreshStatusAsync().Forget();
    Frames(2);
    EXPECT_EQ(handle->CurrentStatus(), c.status) << c.game << " " << c.wanted;
  }
}

TEST_F(SeasonTest, ABrokenBankLeavesTheOldOne) {
  auto bank = New<MonthlyEventsBank>();
  // Returns an empty text for success and the error's message otherwise, so both can be compared
  // as texts.
  const auto import = [&](const std::string& text) {
    try {
      bank->ImportFromJson(text, {}, base::EJsonType::General);
      return std::string();
    } catch (const std::exception&) {
      return ErrorInfo(std::current_exception()).message;
    }
  };
  // Configs and steps come in the order 1, 0 here. Their keys are positions, so "a" must still end
  // up first, and step 1 must be the one that wants 2 tokens.
  EXPECT_EQ(import(R"({"data": {"requiredLevel": 7}, "configs": {"1": {"eventType": "default", "eventId": "b",
                       "stepsConfigs": {"1": {"requiredTokens": 2}, "0": {"requiredTokens": 1}}, "lootboxPresets": null},
                       "0": {"eventType": "default", "eventId": "a", "startDate": "2027-06-01"}}})"),
            "");
  // Exported once as a reference: after all the failed imports the bank must still export the same
  // text.
  const std::string good = bank->ExportToJson(false, {}, base::EJsonType::General);
  for (const auto& [text, error] : std::vector<std::pair<std::string, std::string>>{
           {R"({"configs": {}})", "no data"},
           {R"({"data": null})", "no data"},
           {R"({"data": {}, "configs": {"0": {"eventId": "c"}}})", "Missing 'eventType'"},
           {R"({"data": {}, "configs": {"0": {"eventType": "Default"}}})",
            "registered for eventType 'Default'"},
           {R"({"data": {}, "configs": {"0": {"eventType": "default", "stepsConfigs": {"x": {}}}}})",
            "Invalid list index key: x"}}) {
    EXPECT_NE(import(text).find(error), std::string::npos) << import(text);
  }
  EXPECT_EQ(bank->ExportToJson(false, {}, base::EJsonType::General), good);
  ASSERT_EQ(bank->configs.size(), 2u);
  EXPECT_EQ(bank->configs[0]->eventId, "a");
  EXPECT_EQ(bank->configs[0]->StartDate(), engine::DateTime::min);  // no time of day: no date
  EXPECT_EQ(As<DefaultMonthlyEventConfigData>(bank->configs[1])->stepsConfigs[1].requiredTokens, 2);
  // An exported bank can be imported again.
  EXPECT_EQ(import(good), "");
}
