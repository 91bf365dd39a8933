/*
 * Keeps a reused tile in step with one item at a time, and carries out the purchase its buttons
 * ask for. Between SetDataProvider and ClearDataProvider the tile listens to its page and reads
 * its selection and marks from it. Purchases report through the Purchased event, for a failed try
 * too. The name, the taps and the page listeners are set up for one item and undone after it.
 */
#include "Sources/game/Screens/GarageScreen/VariantBV/Elements/GarageItemBaseBV.h"

#include "Sources/game/PlayerProfile/PlayerProfile.h"
#include "Sources/game/ProgressionMechanics/ItemUnlock/UnlockCommonHelper.h"
#include "Sources/game/UI/Utils/SetSeen.h"
#include "engine/core/Format.h"
#include "engine/scene/SceneObject.h"

using engine::Ref;

namespace Ortavia::Velodash {

REFLECT(IconLayoutBV) {
  FIELD(Size);
  FIELD(PositionY);
}
REFLECT(GarageItemBaseBV) {
  BASE(SelectableButton);
  FIELD(nativeSizeIcon);
  FIELD(newIndicator);
  FIELD(iconImg);
  FIELD(premiumStateObjects);
  FIELD(seasonStateObjects);
}

bool GarageItemBaseBV::IsPremium() const { return UnlockCommonHelper::IsPremium(ItemType(), itemId_); }
bool GarageItemBaseBV::IsSeason() const { return UnlockCommonHelper::IsSeason(ItemType(), itemId_); }

void GarageItemBaseBV::Init(int id) {
  itemId_ = id;
  sceneObject().SetName(engine::Format("{0}  {1} {2}", _originName, engine::NameOf(ItemType()), id));
}
void GarageItemBaseBV::DeinitByPool() {
  // InitByPool binds the taps anew, so old ones left here would answer a tap a second time. The
  // name goes back too, or the next InitByPool would take the item's name for the original and
  // Init would append to it.
  taps_.Clear();
  sceneObject().SetName(_originName);
}
void GarageItemBaseBV::RefreshStatus() {
  SetSeen(premiumStateObjects, IsPremium());
  SetSeen(seasonStateObjects, IsSeason());
}

void GarageItemBaseBV::SetDataProvider(const Ref<IGarageItemDataProviderBV>& dataProvider) {
  _dataProvider = dataProvider;
  listens_.To<&GarageItemBaseBV::HandleDataUpdated>(dataProvider->OnDataUpdated, this);
  listens_.To<&GarageItemBaseBV::HandleFakeSelection>(dataProvider->OnFakeSelectionUpdated, this);
  // The event tells of later changes, so the present state is read once here.
  HandleDataUpdated();
}
void GarageItemBaseBV::ClearDataProvider() {
  listens_.Clear();
  _dataProvider = nullptr;
}
void GarageItemBaseBV::HandleDataUpdated() {
  const Ref<IGarageItemDataProviderBV> page = _dataProvider.Lock();
  if (!page) return;
  SetIsSelected(page->GetIsSelected(itemId_));
  SetNew(page->GetIsNew(itemId_));
  OnHandleDataUpdated(*page);
}
void GarageItemBaseBV::Disable() {
  SetNew(false);
  SetIsSelected(false);  // or the next item would offer its ad for a moment, which reports count
}

void GarageItemBaseBV::SetNew(bool isNew) {
  if (Changes(_isNew, isNew) && newIndicator) newIndicator->SetActive(isNew);
}
void GarageItemBaseBV::SetIcon(const Ref<engine::Sprite>& icon) {
  iconImg->sprite = icon;
  if (nativeSizeIcon) iconImg->SetNativeSize();
}
void GarageItemBaseBV::SetIconLayout(const IconLayoutBV& layout) {
  engine::RectTransform& place = iconImg->rect();
  place.SetSize(layout.Size);
  place.SetAnchoredPosition({place.AnchoredPosition().x, layout.PositionY});
}

// ---- Ways to the item ----

void GarageItemBaseBV::Purchase() {
  // Nothing of the tile is read after Purchased: the shortage is told from this copy.
  const GarageOffer offer = Offer();
  if (offer.IsReceived()) return;  // tapped once more while it was being bought
  const bool bought = offer.TryPurchase();
  Purchased(offer.itemType, offer.itemId, bought);
  if (!bought) offer.TellShortage();
}

void GarageItemBaseBV::PurchaseInSeason() {
  if (GarageOffer::IsGarageCovered()) return;
  const GarageOffer offer{ItemType(), itemId_};
  RefreshStatus();  // its season may be over
  offer.PurchaseInSeason({this, [this, offer](bool bought) {
                            // The answer may come when the tile already shows another item: asked
                            // for item 7 and now showing 9, it sends no event, but a shortage is
                            // still told.
                            if (itemId_ == offer.itemId && ItemType() == offer.itemType)
                              Purchased(offer.itemType, offer.itemId, bought);
                            if (!bought) offer.TellShortage();
                          }});
}

void GarageItemBaseBV::GoWhereItIsGiven() {
  if (!GarageOffer::IsGarageCovered()) GarageOffer{ItemType(), itemId_}.GoWhereItIsGiven();
}

void GarageItemBaseBV::OnRewarded(int ads) {
  if (ads == 0) return;
  // Counted before the purchase is tried, so that the try can see them; the save below keeps the
  // ads even if the purchase fails.
  Offer().CountAds(ads);
  Purchase();
  RefreshStatus();
  The::PlayerProfile()->Save();
}

}  // namespace Ortavia::Velodash
