/*
 * Answers the game's requests for ads, purchases, notifications, alerts and the like out of fields
 * that a test or the settings fill in. A typical request notes its name, starts a task and
 * returns; after a frame or a delay the task changes the state and then raises an event or returns
 * a result. What a player could see goes through Card, and where no card comes up the scripted
 * fields decide instead. Purchases and notifications also write files under Folders::Data(), which
 * their constructors read back. Outside::Current gets its object from MakeStandIn, and StandIns
 * hands out that same object under its own type.
 */
#include "engine/sdk/StandIns.h"

#include <cmath>
#include <fstream>

#include "engine/assets/Assets.h"
#include "engine/core/Error.h"
#include "engine/core/Format.h"
#include "engine/host/Device.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Screen.h"
#include "engine/host/Time.h"
#include "engine/json/General.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"
#include "engine/sdk/Card.h"
#include "engine/sdk/Desktop.h"
#include "engine/storage/Files.h"
#include "engine/storage/Folders.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Wait.h"
#include "engine/ui/Sprite.h"

namespace engine::sdk {

Ref<Mediation> Mediation::MakeStandIn() { return New<StandInAds>(); }
Ref<HeaderBidding> HeaderBidding::MakeStandIn() { return New<StandInBidding>(); }
Ref<DisplayAds> DisplayAds::MakeStandIn() { return New<StandInDisplayAds>(); }
Ref<Attribution> Attribution::MakeStandIn() { return New<StandInAttribution>(); }
Ref<CrashReports> CrashReports::MakeStandIn() { return New<StandInCrashReports>(); }
Ref<Purchases> Purchases::MakeStandIn() { return New<StandInPurchases>(); }
Ref<AssetPacks> AssetPacks::MakeStandIn() { return New<StandInAssetPacks>(); }
Ref<Notifications> Notifications::MakeStandIn() { return New<StandInNotifications>(); }
Ref<AlertDialogs> AlertDialogs::MakeStandIn() { return New<StandInAlerts>(); }
Ref<Haptics> Haptics::MakeStandIn() { return New<StandInHaptics>(); }
Ref<Review> Review::MakeStandIn() { return New<StandInReview>(); }
Ref<HelpDesk> HelpDesk::MakeStandIn() { return New<StandInHelpDesk>(); }

template <class StandIn, class Service>
static StandIn& Of(Service& service) {
  if (auto* standIn = dynamic_cast<StandIn*>(&service)) return *standIn;
  throw StateError("a real service is in use, no stand-in");
}
StandInAds& StandIns::Ads() { return Of<StandInAds>(Mediation::Current()); }
// Inside of StandIns the bare name Purchases means this method, so the service needs sdk:: before
// it. Mediation and AlertDialogs share their names with no method here and do without.
StandInPurchases& StandIns::Purchases() { return Of<StandInPurchases>(sdk::Purchases::Current()); }
StandInAssetPacks& StandIns::AssetPacks() { return Of<StandInAssetPacks>(sdk::AssetPacks::Current()); }
StandInNotifications& StandIns::Notifications() {
  return Of<StandInNotifications>(sdk::Notifications::Current());
}
StandInAttribution& StandIns::Attribution() { return Of<StandInAttribution>(sdk::Attribution::Current()); }
StandInCrashReports& StandIns::CrashReports() {
  return Of<StandInCrashReports>(sdk::CrashReports::Current());
}
StandInAlerts& StandIns::Alerts() { return Of<StandInAlerts>(AlertDialogs::Current()); }
StandInHelpDesk& StandIns::HelpDesk() { return Of<StandInHelpDesk>(sdk::HelpDesk::Current()); }
StandInHaptics& StandIns::Haptics() { return Of<StandInHaptics>(sdk::Haptics::Current()); }
StandInReview& StandIns::Review() { return Of<StandInReview>(sdk::Review::Current()); }
StandInDisplayAds& StandIns::DisplayAds() { return Of<StandInDisplayAds>(sdk::DisplayAds::Current()); }

// Falls back to the defaults of the class when there is no such asset, so callers use the result
// without a check for null.
Ref<StandInSettings> StandInSettings::Current() {
  Ref<StandInSettings> settings = Assets::Get<StandInSettings>("Settings/StandIns");
  return settings ? settings : New<StandInSettings>();
}

// ---- Ads ----

static std::string NameOf(AdFormat format) {
  // These words become part of the notes, as in "Load rewarded", so a test must look for them as
  // they are here. What is neither banner nor rewarded counts as interstitial.
  return format == AdFormat::Banner ? "banner" : format == AdFormat::Rewarded ? "rewarded" : "interstitial";
}

AdInfo StandInAds::InfoOf(AdFormat format, const std::string& unit, const std::string& placement) const {
  return {format, NameOf(format), unit, "House ads", placement, revenue};
}

void StandInAds::Initialize() {
  Note("Initialize");
  // One run for each object: initializing_ is set here and not taken back, so further calls are
  // noted but start nothing.
  if (!initialized_ && !std::exchange(initializing_, true)) RunInitialize().Forget();
}
Task<> StandInAds::RunInitialize() {
  co_await NextFrame(Point::Early);
  if (startSeconds > 0) co_await Delay(startSeconds, TimeFlow::Real);
  constexpr std::string_view askedKey = "ConsentFormAnswered";
  // The form comes up under Gdpr alone, and until it has once ended without an error. With a
  // consentError the key stays unset, and the next start asks again.
  if (geography == Geography::Gdpr && !Preferences::Has(askedKey)) {
    Time::SetHeld(true);
    if ((co_await ShowConsentForm()).empty()) Preferences::SetWhole(askedKey, 1);
    Time::SetHeld(false);
  }
  // Set before the event, so that a handler which asks IsInitialized gets true. An error of the
  // form does not hold this up.
  initialized_ = true;
  Initialized();
}

void StandInAds::Load(AdFormat format, const std::string& unit) {
  Note("Load " + NameOf(format));
  // The set takes a pair of format and unit once, so a second Load while the first still waits
  // starts no other task, and both get one answer.
  if (loading_.insert({format, unit}).second) RunLoad(format, unit).Forget();
}
// The unit comes by value: the task goes on after Load has returned, when the caller's string may
// be gone.
Task<> StandInAds::RunLoad(AdFormat format, std::string unit) {
  co_await Delay(loadSeconds, TimeFlow::Unscaled);
  // Erased before the events, so that a handler of LoadFailed may call Load again at once.
  // Otherwise that call would be taken for the one still under way.
  loading_.erase({format, unit});
  if (fills && Offers(format)) {
    // Entered before the event, so that IsReady is already true for whoever handles Loaded.
    ready_.insert({format, unit});
    Loaded(InfoOf(format, unit));
  } else {
    LoadFailed(InfoOf(format, unit), {.code = 204, .codeName = "NoFill", .message = "no ad to show"});
  }
}

void StandInAds::Show(AdFormat format, const std::string& unit, const std::string& placement) {
  Note("Show " + NameOf(format) + " " + placement);
  RunShow(format, unit, placement).Forget();
}
Task<> StandInAds::RunShow(AdFormat format, std::string unit, std::string placement) {
  AdInfo info = InfoOf(format, unit, placement);
  // Taken out before the wait: one load is good for one show. A second Show without another load
  // fails, and an ad whose outcome is Failed is used up as well.
  bool wasReady = ready_.erase({format, unit}) > 0;
  co_await NextFrame(Point::Early);
  if (!wasReady || outcome == Outcome::Failed) {
    ShowFailed(info, {.code = -1, .codeName = "NotReady", .message = "no ad was loaded"});
    co_return;
  }
  // Paid when the show begins, so also for an ad that is left early. After it come Rewarded, if it
  // was earned, and Hidden.
  RevenuePaid(info);
  Completion<> left;
  Ref<SceneObject> card = Card::ShowAd(format == AdFormat::Rewarded, [left] { left.Set(); });
  // Without a card nobody can leave, so ClosedEarly does it here: the loop is skipped, there is no
  // reward, and Hidden follows. With a card the player decides.
  if (!card && outcome == Outcome::ClosedEarly) left.Set();
  Time::SetHeld(true);
  // One turn for each second begun, so that the card can count down. With showSeconds at 2.5 it
  // shows 3, 2 and 1, and waits 1, 1 and 0.5 seconds. Leaving ends the wait at once. The waits are
  // unscaled, as the game's time is held meanwhile.
  for (double rest = showSeconds; rest > 0 && !left.Done(); rest -= 1) {
    Card::SetCount(card, int(std::ceil(rest)));
    co_await WhenAny({left, Delay(std::min(rest, 1.0), TimeFlow::Unscaled)});
  }
  Time::SetHeld(false);
  Card::Close(card);
  // The reward depends on left, not on the time: whoever leaves before the last wait is over gets
  // none. It comes before Hidden, so the game knows of it when the ad is gone.
  if (format == AdFormat::Rewarded && !left.Done()) Rewarded(info);
  Hidden(info);
}

void StandInAds::CreateBanner(const std::string& unit, BannerPosition position) {
  Note("CreateBanner");
  // Replaces the whole entry: a unit created again is hidden and has lost its placement, so
  // SetBannerPlacement belongs after this.
  banners_[unit] = {.position = position};
  // Goes past loading_, so each creation gets a load and an answer of its own.
  RunLoad(AdFormat::Banner, unit).Forget();
}
// The old strip goes first, since bannerCard_ holds just one. For a hidden banner nothing takes
// its place.
void StandInAds::ShowCard(const Banner& banner) {
  Card::Close(bannerCard_);
  if (banner.shown)
    bannerCard_ = Card::ShowStrip("Advertisement", banner.position <= BannerPosition::TopRight);
}
void StandInAds::ShowBanner(const std::string& unit) {
  Note("ShowBanner");
  auto banner = banners_.find(unit);
  // A banner that is already shown is left alone, so its revenue is paid once per showing; hidden
  // and shown again, it pays again. An unknown unit does nothing.
  if (banner == banners_.end() || std::exchange(banner->second.shown, true)) return;
  ShowCard(banner->second);
  RevenuePaid(InfoOf(AdFormat::Banner, unit, banner->second.placement));
}
void StandInAds::HideBanner(const std::string& unit) {
  Note("HideBanner");
  if (auto banner = banners_.find(unit); banner != banners_.end()) banner->second.shown = false;
  Card::Close(bannerCard_);
}
void StandInAds::DestroyBanner(const std::string& unit) {
  // Hides first, so that no strip outlives its entry. In the notes this appears as "HideBanner".
  HideBanner(unit);
  banners_.erase(unit);
}
void StandInAds::MoveBanner(const std::string& unit, BannerPosition position) {
  auto banner = banners_.find(unit);
  if (banner == banners_.end()) return;
  banner->second.position = position;
  ShowCard(banner->second);
}
void StandInAds::SetBannerPlacement(const std::string& unit, const std::string& placement) {
  // An unknown unit gets an entry here, hidden and at the default position.
  banners_[unit].placement = placement;
}
// Gives an empty Rect for a banner that is unknown or hidden. The others are 320 by 50, in units
// of 160 to the inch, with y counted from the lower edge.
Rect StandInAds::BannerLayout(const std::string& unit) const {
  auto found = banners_.find(unit);
  if (found == banners_.end() || !found->second.shown) return {};
  Vec2 screen = Screen::Size() * (160 / Screen::Dpi()), size(320, 50);
  // The positions run in rows of three, so the remainder is the column: 0 left, 1 middle, 2 right.
  // On a screen 400 units wide, x becomes 0, 40 or 80.
  int column = int(found->second.position) % 3;
  bool top = found->second.position <= BannerPosition::TopRight;
  return {(screen.x - size.x) * float(column) / 2, top ? screen.y - size.y : 0, size.x, size.y};
}
Task<std::string> StandInAds::ShowConsentForm() {
  Note("ShowConsentForm");
  // When Tell gives false, a frame is waited here, so that the answer comes in a later frame in
  // that case too.
  if (!co_await Card::Tell("Your choices", "Here you would choose what ads may know."))
    co_await NextFrame(Point::Early);
  co_return consentError;
}

Task<HeaderBidding::Bid> StandInBidding::Request(AdFormat format, std::string slot, Vec2) {
  Note("Request " + NameOf(format));
  co_await NextFrame(Point::Early);
  // A bid carries either the error or a response, not both, so a caller can tell them apart by the
  // error.
  if (!error.empty()) co_return Bid{.error = error};
  co_return Bid{.response = "bid for " + slot};
}

// ---- Ads inside of scenes ----

/// Seen from the front, and as high as a poster.
static Ref<Mesh> SurfaceOf(float shape) {
  // The height is fixed and the width follows from the shape: 16:9 gives a surface 3.2 wide, from
  // -1.6 to 1.6, with its centre at the origin.
  constexpr float height = 1.8f;
  std::vector<Vertex> corners(4);
  for (int i = 0; i < 4; ++i) {
    // Goes around the corners: lower left, lower right, upper right, upper left. The two triangles
    // below rely on this order.
    float x = i == 1 || i == 2 ? 1.f : 0.f, y = i >= 2 ? 1.f : 0.f;
    corners[i].position = Vec3((x - 0.5f) * shape, y - 0.5f, 0) * height;
    corners[i].SetNormal(-forward);
    // v runs against y, so the upper edge of the surface gets v = 0.
    corners[i].uv = {x, 1 - y};
  }
  Ref<Mesh> mesh = New<Mesh>();
  mesh->Set(std::move(corners), std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
  return mesh;
}

// An ad as an object in the scene: an outer object that the game places and switches on, and a
// child with the mesh and the picture. It stays inactive until Show, so a loaded ad is not seen
// before the game wants it.
class StandInDisplayAd final : public DisplayAd {
 public:
  explicit StandInDisplayAd(Vec2 shape) : surface_(SceneObject::Make("DisplayAd")) {
    surface_->SetActive(false);
    face_ = SceneObject::Make("Face", &surface_->transform())->Add<MeshRenderer>();
    face_->SetMesh(SurfaceOf(shape.x / shape.y));
    ShowPicture(shape.x / shape.y);
  }
  void SetMaterial(const Ref<Material>& material) override { face_->SetMaterial(material); }
  SceneObject& sceneObject() override { return *surface_; }
  void Show() override { surface_->SetActive(true); }
  // The engine:: is needed, as the method's own name hides the function of the same name.
  void Destroy() override { engine::Destroy(surface_); }

 private:
  /// The middle of a drawing: a narrow surface cuts its sides off.
  void ShowPicture(float shape) {
    Ref<Sprite> drawing = Assets::Get<Sprite>("UI/Outside/house-ad");
    // Thrown out of the constructor, so without the drawing no ad is made.
    if (!drawing) throw KeyError("there is no house ad");
    const Vec2 size = drawing->Size();
    const Texture& drawn = drawing->Draw(int(size.x), int(size.y), {}, true);
    // The drawn pixels are copied into a texture of the ad's own, which does not depend on what
    // Draw returned.
    Ref<Texture> picture = New<Texture>(drawn.Width(), drawn.Height(), drawn.PixelFormat());
    picture->SetPixels(0, 0, drawn.Width(), drawn.Height(), drawn.Pixels().data());
    picture->SetShrinks(true);
    // The part of the drawing's width that fits the surface. A drawing of 200 by 100 on a square
    // gives 0.5, and the offset (1 - 0.5) / 2 = 0.25 leaves out a quarter on each side.
    const float share = shape * size.y / size.x;
    face_->Overrides().SetTexture("_MainTex", picture);
    face_->Overrides().SetVector("_MainTex_ST", {share, 1, (1 - share) / 2, 0});
  }

  Ref<SceneObject> surface_;
  Ref<MeshRenderer> face_;
};

Task<std::vector<DisplayAds::Adapter>> StandInDisplayAds::Initialize() {
  Note("Initialize");
  co_await NextFrame(Point::Early);
  co_return std::vector<Adapter>{{"House ads", "Stand-in", "Ready"}};
}
Task<> StandInDisplayAds::InitializeInGame() { co_await NextFrame(Point::Early); }

Ref<DisplayAdLoad> StandInDisplayAds::Load(const AdPlacement& placement) {
  Note("Load " + placement.name);
  Ref<DisplayAdLoad> load = New<DisplayAdLoad>();
  // The first ratio decides the shape, and a placement without any gets a square. The answer waits
  // a frame, so the caller has time to listen to the load it is given.
  Answer(load, placement.aspectRatios.empty() ? Vec2(1) : placement.aspectRatios[0]).Forget();
  return load;
}
// Holds the load by a Ref of its own, so it lives until it is answered even if the caller lets go
// of it.
Task<> StandInDisplayAds::Answer(Ref<DisplayAdLoad> load, Vec2 shape) {
  co_await NextFrame(Point::Early);
  if (!fills) {
    load->Failed("no ad to show");
    co_return;
  }
  load->Loaded(New<StandInDisplayAd>(shape));
  // Counts as seen right after loading, without waiting for Show.
  load->Impression();
}

// ---- Attribution and crash reports ----

void StandInAttribution::Start(const AttributionConfig&) {
  Note("Start");
  AnswerStart().Forget();
}
Task<> StandInAttribution::AnswerStart() {
  co_await NextFrame(Point::Early);
  SessionSucceeded(attributionId);
}
void StandInAttribution::Track(const AttributionEvent& event) {
  Note("Track " + event.token);
  events.push_back(event);
  // Drops the oldest after adding, so at most 1000 are kept and the newest is among them.
  if (events.size() > 1000) events.erase(events.begin());
  AnswerEvent(event.token).Forget();
}
Task<> StandInAttribution::AnswerEvent(std::string token) {
  co_await NextFrame(Point::Early);
  EventSucceeded(token);
}
Task<int> StandInAttribution::RequestTrackingAuthorization() {
  Note("RequestTrackingAuthorization");
  co_await NextFrame(Point::Early);
  co_return 3;  // authorized
}
Task<std::string> StandInAttribution::AttributionId() {
  co_await NextFrame(Point::Early);
  co_return attributionId;
}
Task<std::string> StandInAttribution::AdvertisingId() {
  co_await NextFrame(Point::Early);
  co_return advertisingId;
}
Task<AttributionRecord> StandInAttribution::Record() {
  co_await NextFrame(Point::Early);
  co_return record;
}
Task<bool> StandInAttribution::IsEnabled() {
  co_await NextFrame(Point::Early);
  co_return true;
}
Task<std::string> StandInAttribution::Version() {
  co_await NextFrame(Point::Early);
  co_return "stand-in";
}

Task<std::string> StandInCrashReports::CheckDependencies() {
  Note("CheckDependencies");
  co_await NextFrame(Point::Early);
  co_return dependencies;
}
void StandInCrashReports::LogEvent(const std::string& name, const Parameters& parameters) {
  Note("Event " + name);
  events.emplace_back(name, parameters);
  // Bounded like the notes, so a long game does not let the list grow without end.
  if (events.size() > 1000) events.erase(events.begin());
}

// ---- Asset packs ----

std::filesystem::path StandInAssetPacks::PathOf(const std::string& pack) const {
  auto known = packs.find(pack);
  return known == packs.end() ? std::filesystem::path() : known->second.path;
}
// Notes a line for each name, waits as long as answers is false, and only then looks at available
// and packs. So a test can change both while a request hangs. The names come by value, as the task
// outlives the call.
Task<AssetPacks::States> StandInAssetPacks::RequestStates(std::vector<std::string> names) {
  for (const std::string& name : names) Note("State " + name);
  co_await NextFrame(Point::Early);
  co_await Until([this] { return answers; });
  if (!available) throw StateError("there is no store");
  States all;
  for (const std::string& name : names) {
    auto known = packs.find(name);
    // Unknown packs are left out of the states and of the sum, so the answer can be shorter than
    // the question.
    if (known == packs.end()) continue;
    all.totalBytes += known->second.bytes;
    all.states.push_back({name, known->second.status, known->second.error});
  }
  co_return all;
}
void StandInAssetPacks::Cancel(const std::vector<std::string>& names) {
  for (const std::string& name : names) Note("Cancel " + name);
}

// ---- Purchases ----

std::filesystem::path StandInPurchases::File() { return Folders::Data() / "purchases.json"; }

// Open in development builds, or where the settings allow it. A ledger that cannot be read is
// logged, and the store begins with an empty one, so the game still starts.
StandInPurchases::StandInPurchases()
    : available(Device::Profile().developmentBuild || StandInSettings::Current()->purchases) {
  try {
    if (std::filesystem::exists(File())) ledger_ = json::Read<Ledger>(Files::Read(File()));
  } catch (const Error&) {
    LogException(std::current_exception(), "Purchases");
  }
}
// The file comes first: if writing throws, the ledger in memory stays as it was, and the two still
// agree. Callers therefore change a copy and hand it in.
void StandInPurchases::Keep(Ledger ledger) {
  Files::Write(File(), json::Write(ledger));
  ledger_ = std::move(ledger);
}

void StandInPurchases::Connect(const std::vector<Wanted>& products) {
  Note("Connect");
  Answer(products).Forget();
}
Task<> StandInPurchases::Answer(std::vector<Wanted> wanted) {
  co_await NextFrame(Point::Early);
  if (!available) co_return;  // as a phone without its store: no answer is what the game must live with
  // Built anew at each Connect, so iterators into products_ must not be kept across a wait.
  products_.clear();
  for (const Wanted& product : wanted) {
    products_.push_back(product.usual);
    // Id, currency and ownership are set over the usual product, so only its price is taken as
    // given. Ownership comes from the ledger and thus lasts over restarts.
    products_.back().id = product.id;
    products_.back().currency = "XTS";
    products_.back().owned = std::ranges::count(ledger_.owned, product.id) > 0;
    if (product.consumable) consumable_.insert(product.id);
  }
  ProductsChanged();
}
Task<PurchaseResult> StandInPurchases::Buy(std::string id) {
  Note("Buy " + id);
  co_await NextFrame(Point::Early);
  // Looked up after the wait, in the list as it is now. Before Connect has been answered the list
  // is empty, and the result is NotAvailable.
  auto product = std::ranges::find(products_, id, &SoldProduct::id);
  if (!available || product == products_.end()) co_return PurchaseResult::NotAvailable;
  Completion<int> answer;
  Ref<SceneObject> card = Card::Show(
      product->price.ToText() + " " + product->currency, "No money is taken.", {"Cancel", "Buy"},
      [answer](int button) { answer.Set(button); }, 0);
  PurchaseResult outcome = result;
  // Button 0 is Cancel and goes before the scripted result. With Buy pressed, or without a card,
  // the result stands, so a test can have a failure even after a press on Buy.
  if (card && co_await answer == 0) outcome = PurchaseResult::Cancelled;
  Card::Close(card);
  if (outcome == PurchaseResult::Bought) Pay(id);
  co_return outcome;
}
// Enters the payment and, unless the product is consumable, the ownership, and writes both in one
// go. The payment stays unfinished until Finish.
void StandInPurchases::Pay(const std::string& id) {
  Ledger ledger = ledger_;
  // The count is raised first and becomes the id: after 3 payments the next is "4". Finish does
  // not lower it, so ids do not come twice.
  ledger.unfinished.push_back({ToText(++ledger.paid), id});
  if (!consumable_.contains(id)) ledger.owned.push_back(id);
  Keep(std::move(ledger));
  // The list may have been renewed meanwhile.
  auto product = std::ranges::find(products_, id, &SoldProduct::id);
  if (product != products_.end()) product->owned = !consumable_.contains(id);
}
void StandInPurchases::Finish(const std::string& paymentId) {
  Ledger ledger = ledger_;
  // An unknown id removes nothing, so finishing twice does no harm; the ledger is written all the
  // same.
  std::erase_if(ledger.unfinished, [&](const Payment& payment) { return payment.id == paymentId; });
  Keep(std::move(ledger));
}

// ---- Notifications ----

static constexpr std::string_view permissionKey = "NotificationPermission";

std::filesystem::path StandInNotifications::File() { return Folders::Data() / "notifications.txt"; }

// Reads the lines in their order, so for an id scheduled more than once the last line counts, as
// Schedule only appends.
StandInNotifications::StandInNotifications() : permission(Permission(Preferences::Whole(permissionKey))) {
  std::ifstream file(File());
  for (std::string line; std::getline(file, line);) {
    try {
      auto notification = json::Read<SystemNotification>(line);
      scheduled[notification.id] = notification;
    } catch (const json::Error&) {  // the game ended while it was written
    }
  }
}

// Registered while the program's statics are set up. The cast makes it do nothing when another
// kind of service is in use.
static const bool showsInBackground = FrameLoop::On(Phase::Background, [] {
  if (auto* notifications = dynamic_cast<StandInNotifications*>(&Notifications::Current()))
    notifications->ShowWhatIsDue();
});
void StandInNotifications::ShowWhatIsDue() {
  if (permission != Permission::Allowed) return;
  for (const auto& [id, notification] : scheduled) {
    // The id is entered in shown_ only once it is due, as && stops before that. A later call finds
    // it there and does not show it again.
    if (StatusOf(id) == Status::Delivered && shown_.insert(id).second)
      Desktop::Notify(notification.title, notification.text);
  }
}

void StandInNotifications::RequestPermission() {
  Note("RequestPermission");
  // These two are final, so nobody is asked again. After Denied the question may come once more.
  if (permission == Permission::Allowed || permission == Permission::DeniedForGood) return;
  permission = Permission::Pending;
  Answer().Forget();
}
Task<> StandInNotifications::Answer() {
  Completion<int> answer;
  Ref<SceneObject> card = Card::Show(
      "Notifications", "May the game send you notifications?", {"No, thanks", "Allow"},
      [answer](int button) { answer.Set(button); }, 0);
  if (card) {
    // The press also becomes the new value of allows. Without a card, allows answers as it was
    // set.
    allows = co_await answer == 1;
  } else {
    co_await NextFrame(Point::Early);
  }
  Card::Close(card);
  permission = allows ? Permission::Allowed : Permission::Denied;
  // Written after the answer, so Pending is not stored, and a game closed during the question
  // finds the earlier value.
  Preferences::SetWhole(permissionKey, int(permission));
}
Notifications::Status StandInNotifications::StatusOf(int id) const {
  auto found = scheduled.find(id);
  if (found == scheduled.end()) return Status::Unknown;
  // fireTime is local, so the present is made local before comparing. Delivered means due, whether
  // or not the desktop showed it.
  return found->second.fireTime > Time::UtcNow().ToLocal() ? Status::Scheduled : Status::Delivered;
}
void StandInNotifications::Schedule(const SystemNotification& notification, const std::string& channel) {
  Note("Schedule " + ToText(notification.id) + " " + channel);
  scheduled[notification.id] = notification;
  // Adds one line and leaves the others, also when the id is an old one.
  std::ofstream(File(), std::ios::app) << json::Write(notification) << '\n';
}
void StandInNotifications::CancelAll() {
  Note("CancelAll");
  scheduled.clear();
  // Forgotten too, so that an id scheduled anew can be shown again.
  shown_.clear();
  std::error_code none;
  // The error code keeps a file that does not exist from throwing.
  std::filesystem::remove(File(), none);
}

// ---- The device ----

Task<int> StandInAlerts::Show(Alert alert) {
  Note("Show " + alert.title);
  Completion<int> pressed;
  open_.push_back(alert);
  answers_.push_back(pressed);
  std::vector<std::string> buttons(alert.buttons.begin(), alert.buttons.end());
  Ref<SceneObject> card =
      Card::Show(alert.title, alert.message, buttons, [pressed](int button) { pressed.Set(button); });
  // Answers by itself only if the message differs from the last one answered so. "No connection"
  // twice in a row is answered once and then waits for Press, which keeps a game that asks again
  // at once from going round forever.
  if (!card && answer >= 0 && std::exchange(answeredAlone_, alert.message) != alert.message) {
    co_await NextFrame(Point::Early);
    pressed.Set(answer);
  }
  int button = co_await pressed;
  Card::Close(card);
  // Other alerts may have closed meanwhile, so the place is searched for rather than remembered.
  // Both lists lose the same index and stay in step.
  for (size_t i = 0; i < answers_.size(); ++i) {
    if (!answers_[i].Done()) continue;
    answers_.erase(answers_.begin() + i);
    open_.erase(open_.begin() + i);
    break;
  }
  co_return button;
}
void StandInAlerts::Press(int button) {
  if (answers_.empty()) throw StateError("no alert is open");
  // A copy, as Show erases the entry from answers_ once it goes on.
  Completion<int> latest = answers_.back();
  latest.Set(button);
}

void StandInHelpDesk::Open() {
  Note("Open");
  // Open at once, and closed by the task after openSeconds. A second call meanwhile is noted but
  // does not prolong it.
  if (!std::exchange(open_, true)) CloseLater().Forget();
}
Task<> StandInHelpDesk::CloseLater() {
  co_await Delay(openSeconds, TimeFlow::Unscaled);
  open_ = false;
}

void StandInHaptics::Play(HapticPreset preset) {
  // Notes the number of the preset, not its name, and nothing at all while haptics are off.
  if (enabled) Note("Play " + ToText(int(preset)));
}

Task<int> StandInReview::Request() {
  Note("Request");
  co_await NextFrame(Point::Early);
  co_return requestError;
}
Task<int> StandInReview::Launch() {
  Note("Launch");
  co_await NextFrame(Point::Early);  // a store, too, may decide to ask nothing
  co_return launchError;
}

// What json::Write puts into a line of the notifications' file and json::Read takes out of it; a
// field missing here would be lost over a restart.
REFLECT(SystemNotification) {
  FIELD(id);
  FIELD(title);
  FIELD(text);
  FIELD(smallIcon);
  FIELD(largeIcon);
  FIELD(intentData);
  FIELD(number);
  FIELD(style);
  FIELD(fireTime);
}
REFLECT(StandInSettings) {
  BASE(Asset);
  FIELD(ads);
  FIELD(displayAds);
  FIELD(purchases);
  FIELD(geography);
}
// Payment has no REFLECTED of its own, unlike the types around it, and so is described from
// outside. The ledger below contains it.
REFLECT_PUBLIC(Payment) {
  FIELD(id);
  FIELD(product);
}
// All three must be listed: without paid the ids would begin again at 1 after a restart.
REFLECT(StandInPurchases::Ledger) {
  FIELD(paid);
  FIELD(owned);
  FIELD(unfinished);
}
REFLECT(AdPlacement) {
  FIELD(name);
  FIELD(unit);
  FIELD(clickable);
  FIELD(aspectRatios);
}
REFLECT(DisplayAdSettings) {
  BASE(Asset);
  FIELD(placements);
  FIELD(testDevices);
}

}  // namespace engine::sdk
