// The services that answer where there are no real ones. Tests and people tell them how.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/sdk/AssetPacks.h"
#include "engine/sdk/Attribution.h"
#include "engine/sdk/CrashReports.h"
#include "engine/sdk/DisplayAds.h"
#include "engine/sdk/Mediation.h"
#include "engine/sdk/Notifications.h"
#include "engine/sdk/Purchases.h"
#include "engine/sdk/System.h"

namespace engine::sdk {

/// What was asked, in its order: "Show rewarded x2", "Buy coins_small".
class Asked {
 public:
  const std::vector<std::string>& Calls() const { return calls_; }
  // Compares whole notes: after "Show rewarded x2", asking for "Show rewarded" gives false.
  bool Was(std::string_view call) const { return std::ranges::find(calls_, call) != calls_.end(); }
  // Empties the list but keeps its memory, so a test can look at only what comes after this point.
  void Forget() { calls_.clear(); }

 protected:
  Asked() { calls_.reserve(most); }  // a race that goes on asks for no memory
  // At 1000 notes the oldest 500 go before the new one is added, which leaves 501. So the list
  // stays within what the constructor reserved, and the rest keeps its order. Was and Calls no
  // longer know the dropped ones.
  void Note(std::string call) {
    if (calls_.size() == most) calls_.erase(calls_.begin(), calls_.begin() + most / 2);
    calls_.push_back(std::move(call));
  }

 private:
  static constexpr size_t most = 1000;
  std::vector<std::string> calls_;
};

/// content/Settings/StandIns.json: what the stand-ins show to whoever plays. Tests tell them directly.
class StandInSettings final : public Asset {
 public:
  // A format that is not listed fails to load, even when StandInAds::fills is true.
  std::vector<AdFormat> ads{AdFormat::Rewarded};
  // The first value of StandInDisplayAds::fills.
  bool displayAds = false;
  bool purchases = false;  // succeed, and cost nothing; prices then are in XTS, the currency for tests
  Mediation::Geography geography = Mediation::Geography::Other;  // Gdpr: the player has a choice
  static Ref<StandInSettings> Current();
  REFLECTED(StandInSettings);
};

// A pair of format and unit enters loading_ with Load, moves to ready_ when it is filled, and
// leaves that with Show. The public fields are read when a task gets to them, so changing fills
// also affects a load that is under way.
class StandInAds final : public Mediation, public Asked {
 public:
  // Copied from the settings when the object is made; a change here stays within this object.
  std::vector<AdFormat> offers = StandInSettings::Current()->ads;
  bool fills = true;  // else every load fails
  // With startSeconds at 0 the start still takes a frame. With showSeconds at 0 the countdown is
  // skipped and the ad counts as watched, which spares a test the wait.
  double startSeconds = 0, loadSeconds = 0.5, showSeconds = 5;
  // ClosedEarly counts only where no card is up, since otherwise the player closes the ad. Failed
  // counts in both cases.
  enum class Outcome { Watched, ClosedEarly, Failed } outcome = Outcome::Watched;
  double revenue = 0.01;
  Geography geography = StandInSettings::Current()->geography;
  // Returned by ShowConsentForm as it stands. Any text in it makes the form come up again at the
  // next start.
  std::string consentError;

  void Initialize() override;
  bool IsInitialized() const override { return initialized_; }
  bool Offers(AdFormat format) const override { return std::ranges::find(offers, format) != offers.end(); }
  void Load(AdFormat format, const std::string& unit) override;
  // True from a filled load until the next Show of the same pair. The same unit under another
  // format is a different ad.
  bool IsReady(AdFormat format, const std::string& unit) const override {
    return ready_.contains({format, unit});
  }
  void Show(AdFormat format, const std::string& unit, const std::string& placement) override;
  // Only the key is noted; format, unit and value are not kept.
  void SetExtra(AdFormat, const std::string&, const std::string& key, const std::string&) override {
    Note("Extra " + key);
  }
  void CreateBanner(const std::string& unit, BannerPosition position) override;
  void ShowBanner(const std::string& unit) override;
  void HideBanner(const std::string& unit) override;
  void DestroyBanner(const std::string& unit) override;
  void MoveBanner(const std::string& unit, BannerPosition position) override;
  void SetBannerPlacement(const std::string& unit, const std::string& placement) override;
  Rect BannerLayout(const std::string& unit) const override;
  Geography ConsentGeography() const override { return geography; }
  bool HasConsentForm() const override { return true; }
  Task<std::string> ShowConsentForm() override;
  void SetHasUserConsent(bool consent) override { Note(consent ? "Consent given" : "Consent refused"); }
  void ShowDebugger() override { Note("ShowDebugger"); }

 private:
  // shown tells a first ShowBanner from a repeated one, and BannerLayout gives a place only while
  // it is true.
  struct Banner {
    BannerPosition position{};
    std::string placement;
    bool shown = false;
  };
  Task<> RunInitialize();
  Task<> RunLoad(AdFormat format, std::string unit);
  Task<> RunShow(AdFormat format, std::string unit, std::string placement);
  AdInfo InfoOf(AdFormat format, const std::string& unit, const std::string& placement = {}) const;
  void ShowCard(const Banner& banner);

  bool initialized_ = false, initializing_ = false;
  // A pair can be in both at once, when an ad that is ready is loaded again.
  std::set<std::pair<AdFormat, std::string>> ready_, loading_;
  std::map<std::string, Banner> banners_;
  // The one strip on the screen, shared by all units.
  Ref<SceneObject> bannerCard_;
};

/// Keeps what was paid in File(), as a platform's store would, also while the game is closed.
class StandInPurchases final : public Purchases, public Asked {
 public:
  // Written whole at each change. paid also numbers the payments and must not go down, or two of
  // them would get the same id.
  struct Ledger {
    int paid = 0;  // how often, ever
    std::vector<std::string> owned;
    std::vector<Payment> unfinished;
    REFLECTED(Ledger);
  };
  /// Outside of developer mode the store is closed; a setting, a test or a developer opens it.
  bool available = false;
  // What Buy returns unless the player presses Cancel. Only Bought changes the ledger.
  PurchaseResult result = PurchaseResult::Bought;

  StandInPurchases();
  static std::filesystem::path File();
  // Counts finished payments too, and those of earlier runs.
  int PaidSoFar() const { return ledger_.paid; }

  void Connect(const std::vector<Wanted>& products) override;
  const std::vector<SoldProduct>& Products() const override { return products_; }
  bool IsOpen() const override { return available; }
  Task<PurchaseResult> Buy(std::string id) override;
  // The oldest first, as new payments go to the end. A closed store tells of none, but the ledger
  // keeps them, and they show again once available is true.
  std::vector<Payment> Unfinished() const override {
    return available ? ledger_.unfinished : std::vector<Payment>();
  }
  void Finish(const std::string& paymentId) override;

 private:
  Task<> Answer(std::vector<Wanted> wanted);
  void Pay(const std::string& id);
  void Keep(Ledger ledger);

  std::vector<SoldProduct> products_;
  // Ids that Connect named as consumable. Pay looks here to decide whether a product becomes
  // owned.
  std::set<std::string> consumable_;
  Ledger ledger_;
};

/// Delivers nothing by itself.
class StandInAssetPacks final : public AssetPacks, public Asked {
 public:
  // What RequestStates and PathOf tell of a pack. Nothing in the class changes it, so a test plays
  // the download by setting these.
  struct Pack {
    std::filesystem::path path;  // set when it is here
    int64_t bytes = 0;
    Status status = Status::NotInstalled;
    ErrorCode error = ErrorCode::NoError;
  };
  std::map<std::string, Pack> packs;  // the store knows no others
  // While answers is false, a request for states hangs until it turns true. With available at
  // false it then throws a StateError.
  bool available = true, answers = true;

  std::filesystem::path PathOf(const std::string& pack) const override;
  Task<States> RequestStates(std::vector<std::string> packs) override;
  void Cancel(const std::vector<std::string>& packs) override;
};

/// Keeps what waits in File(), a line each, also while the game is closed. In a window the desktop shows it
/// when it is due and the game runs in the background.
class StandInNotifications final : public Notifications, public Asked {
 public:
  StandInNotifications();
  static std::filesystem::path File();

  // The answer where no card comes up. A press on the card writes over it.
  bool allows = true;
  // Nothing in the class sets this; a test does, to play a start from a notification.
  SystemNotification openedBy;
  // The constructor puts the value from the preferences in place of this default.
  Permission permission = Permission::NotRequested;
  // One for each id, so a new one replaces the old. Those that are due stay until CancelAll, as
  // StatusOf needs them to answer Delivered.
  std::map<int, SystemNotification> scheduled;

  Permission PermissionStatus() const override { return permission; }
  // Only after a Denied that can still change: RequestPermission asks again then, but not after
  // DeniedForGood.
  bool ShouldShowRationale() const override { return permission == Permission::Denied; }
  void RequestPermission() override;
  void OpenSettings() override { Note("OpenSettings"); }
  Status StatusOf(int id) const override;
  void Schedule(const SystemNotification& notification, const std::string& channel) override;
  void CancelAll() override;
  // Groups and channels are noted but not kept, and Schedule does not check its channel against
  // them.
  void Register(const NotificationGroup& group) override { Note("Group " + group.id); }
  void Register(const NotificationChannel& channel) override { Note("Channel " + channel.id); }
  SystemNotification OpenedBy() const override { return openedBy; }
  void ShowWhatIsDue();

 private:
  Task<> Answer();
  // Ids that were handed to the desktop, so that each is shown once however often ShowWhatIsDue
  // runs.
  std::set<int> shown_;
};

// Keeps the events that the game tracks and answers its questions a frame later, from the public
// fields or with fixed values.
class StandInAttribution final : public Attribution, public Asked {
 public:
  std::string attributionId = "4f7a22c95be04d1a", advertisingId = "00000000-1111-2222-3333-444444444444";
  AttributionRecord record{.network = "Organic"};
  // The newest 1000, whole; the notes hold just their tokens.
  std::vector<AttributionEvent> events;

  void Start(const AttributionConfig& config) override;
  void Track(const AttributionEvent& event) override;
  // Only noted: a revenue report does not go into events and raises no EventSucceeded.
  void Track(const AdRevenueReport& report) override { Note("AdRevenue " + report.placement); }
  void SetOffline(bool offline) override { Note(offline ? "Offline" : "Online"); }
  // Leaves no note. The last value of each key stands in parameters.
  void SetGlobalCallbackParameter(const std::string& key, const std::string& value) override {
    parameters[key] = value;
  }
  void EndFirstSessionDelay() override { Note("EndFirstSessionDelay"); }
  void ForgetDevice() override { Note("ForgetDevice"); }
  Task<int> RequestTrackingAuthorization() override;
  Task<std::string> AttributionId() override;
  Task<std::string> AdvertisingId() override;
  Task<AttributionRecord> Record() override;
  Task<bool> IsEnabled() override;
  Task<std::string> Version() override;

  std::map<std::string, std::string> parameters;

 private:
  Task<> AnswerStart();
  Task<> AnswerEvent(std::string token);
};

class StandInCrashReports final : public CrashReports, public Asked {
 public:
  std::string dependencies = "Available";
  // Name and parameters of the newest 1000 events; the notes leave the parameters out.
  std::vector<std::pair<std::string, Parameters>> events;

  Task<std::string> CheckDependencies() override;
  // These three switches are neither kept nor noted, so a test cannot see them.
  void SetCollectsCrashes(bool) override {}
  void SetReportsErrorsAsFatal(bool) override {}
  void SetCollectsAnalytics(bool) override {}
  void SetUser(const std::string& id) override { Note("User " + id); }
  // Noted without a word before it, as "level=3"; Log notes its bare line in the same way.
  void SetKey(const std::string& key, const std::string& value) override { Note(key + "=" + value); }
  void Log(const std::string& line) override { Note(line); }
  void LogEvent(const std::string& name, const Parameters& parameters) override;
};

class StandInAlerts final : public AlertDialogs, public Asked {
 public:
  /// What is pressed where nobody sees the alert, but only once: one that comes back right away stays open.
  /// Below 0: nothing, until Press.
  int answer = 0;
  Task<int> Show(Alert alert) override;
  // Answers the alert opened last and leaves the older ones open. Throws a StateError when there
  // is none.
  void Press(int button);
  const std::vector<Alert>& Open() const { return open_; }

 private:
  // open_ and answers_ belong together by index: whatever is added to or erased from one must be
  // in the other as well.
  std::vector<Alert> open_;
  std::vector<Completion<int>> answers_;
  // The message of the last alert that answered itself; Show compares with it, by message and not
  // by title.
  std::string answeredAlone_;
};

class StandInHelpDesk final : public HelpDesk, public Asked {
 public:
  // How long IsOpen stays true after Open, in unscaled time.
  double openSeconds = 1;
  // The last value for each id; setting one leaves no note.
  std::map<int64_t, std::string> fields;
  void SetHiddenField(int64_t id, const std::string& value) override { fields[id] = value; }
  void Open() override;
  bool IsOpen() const override { return open_; }

 private:
  Task<> CloseLater();
  bool open_ = false;
};

class StandInHaptics final : public Haptics, public Asked {
 public:
  // While it is false, Play does not even leave a note, so a test can check that the setting is
  // heeded.
  bool enabled = true;
  void SetEnabled(bool on) override { enabled = on; }
  void Play(HapticPreset preset) override;
};

class StandInReview final : public Review, public Asked {
 public:
  // Returned unchanged by Request and Launch, a frame after the call.
  int requestError = 0, launchError = 0;
  Task<int> Request() override;
  Task<int> Launch() override;
};

class StandInDisplayAds final : public DisplayAds, public Asked {
 public:
  // supported is only what IsSupported tells; Load does not look at it. fills is read a frame
  // after Load, so it can still be changed until then.
  bool supported = true, fills = StandInSettings::Current()->displayAds;
  bool IsSupported() const override { return supported; }
  void SetTestDevices(const std::vector<std::string>&) override {}
  Task<std::vector<Adapter>> Initialize() override;
  Task<> InitializeInGame() override;
  Ref<DisplayAdLoad> Load(const AdPlacement& placement) override;

 private:
  Task<> Answer(Ref<DisplayAdLoad> load, Vec2 shape);
};

class StandInBidding final : public HeaderBidding, public Asked {
 public:
  // Any text here makes each Request return a bid with this error and no response.
  std::string error;
  void Initialize(const std::string&, bool, bool) override { Note("Initialize"); }
  Task<Bid> Request(AdFormat format, std::string slot, Vec2 size) override;
};

/// Those in use; StateError when a real service took the place.
struct StandIns {
  // The reference is good while the service stays in place. After Outside::Use has put in another,
  // it must be asked for again.
  static StandInAds& Ads();
  static StandInPurchases& Purchases();
  static StandInAssetPacks& AssetPacks();
  static StandInNotifications& Notifications();
  static StandInAttribution& Attribution();
  static StandInCrashReports& CrashReports();
  static StandInAlerts& Alerts();
  static StandInHelpDesk& HelpDesk();
  static StandInHaptics& Haptics();
  static StandInReview& Review();
  static StandInDisplayAds& DisplayAds();
};

}  // namespace engine::sdk
