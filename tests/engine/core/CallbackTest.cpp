/*
 * Checks how events, actions and functions call their handlers, and what happens to handlers whose
 * owners go away. The handlers write to one shared trace, so a test reads the order and number of
 * calls as a string. The fixture also takes the place of the log handler to see which handlers
 * were skipped or failed. Owners are not kept alive by a subscription, and most tests turn on
 * that: they drop, destroy or keep an owner and look at who is still called.
 */
#include "engine/core/Subscriptions.h"

#include <gtest/gtest.h>

#include <thread>

using namespace engine;

namespace {

// Shared by all handlers, including plain functions that have no object; the fixture clears it
// before each test.
std::string trace;

struct Listener : Object {
  explicit Listener(std::string n) : name(std::move(n)) {}
  std::string name;
  void On(int) { trace += name; }
};

// Is itself the log handler for the length of a test and puts the former one back at its end, so
// nothing is written to a fixture that is gone.
class Callbacks : public testing::Test, public LogHandler {
 protected:
  Callbacks() : before_(SetLogHandler(this)) { trace.clear(); }
  ~Callbacks() override { SetLogHandler(before_); }
  void Write(const LogEntry& entry) override { log += entry.text + "\n"; }

  Event<int> event;
  Ref<Listener> a = New<Listener>("A"), b = New<Listener>("B");
  std::string log;

 private:
  LogHandler* before_;
};

TEST_F(Callbacks, RunInOrderAndRemovingTakesTheLatest) {
  event.Subscribe<&Listener::On>(a);
  event.Subscribe<&Listener::On>(b);
  event.Subscribe<&Listener::On>(a);
  event(0);
  event.Unsubscribe<&Listener::On>(a);
  event(0);
  // The first call gives ABA. Removing the later of the two A leaves A and B, so the second gives
  // AB; removing the first would have left BA.
  EXPECT_EQ(trace, "ABAAB");
}

// Removes the handler after its own in the middle of a call and drops the last reference to its
// owner.
struct Remover : Object {
  Event<int>& event;
  Ref<Listener> next;
  Remover(Event<int>& e, Ref<Listener> n) : event(e), next(std::move(n)) {}
  void On(int) {
    event.Unsubscribe<&Listener::On>(next);
    next = nullptr;  // the last reference
  }
};

TEST_F(Callbacks, OneRemovedDuringACallStillRunsInItEvenWhenItsOwnerWasLetGo) {
  auto remover = New<Remover>(event, New<Listener>("later"));
  event.Subscribe<&Remover::On>(remover);
  event.Subscribe<&Listener::On>(remover->next);
  // The remover runs first, yet the listener still has its turn: a call works through the handlers
  // it started with and keeps their owners until it ends. The empty log shows that nothing was
  // skipped.
  event(0);
  EXPECT_EQ(trace, "later");
  EXPECT_EQ(log, "");
}

TEST_F(Callbacks, AnOwnerThatIsGoneIsSkippedAndNamedOnceWhileADestroyedOneIsCalled) {
  // Nobody else holds this listener, so it is gone as soon as the statement ends. The fixture
  // still holds a, which is destroyed but not gone, and is therefore called both times.
  event.Subscribe<&Listener::On>(New<Listener>("gone"));
  event += Action<int>(New<Listener>("gone too"), [](int) { trace += "closure"; });
  event.Subscribe<&Listener::On>(a);
  DestroyNow(*a);
  event(0);
  event(0);
  EXPECT_EQ(trace, "AA");
  // Two calls leave one line for each lost owner. A closure has no name of its own and is named
  // after the function that contains it, which in a test is TestBody.
  EXPECT_EQ(log,
            "skipped (anonymous namespace)::Listener::On: its owner is gone and had not unsubscribed\n"
            "skipped TestBody: its owner is gone and had not unsubscribed\n");
}

struct Button : Object {
  Event<> Clicked;
};
// Holds its button, whose event knows the window without holding it, so the two form no circle
// that would keep both alive.
struct Window : Object {
  Ref<Button> ok = New<Button>();
  Window() { ok->Clicked.Subscribe<&Window::OnOk>(this); }
  void OnOk() {
    // Drops the button, and with it the event that is being called. The line after it still has to
    // work, which is what the trace shows.
    ok = nullptr;  // the event that calls us ends with its button
    trace += "ok";
  }
};

TEST_F(Callbacks, AWindowAndItsButtonDoNotKeepEachOtherAndTheButtonMayEndInItsClick) {
  auto window = New<Window>();
  window->ok->Clicked();
  EXPECT_EQ(trace, "ok");
}

TEST_F(Callbacks, KeepHoldsTheOwnerAsLongAsTheAnswerIsPending) {
  // The action is all that keeps this listener; without Keep it would be gone before the answer
  // comes.
  Action<int> answer = Bind<&Listener::On>(Keep(New<Listener>("paid")));
  answer(3);
  EXPECT_EQ(trace, "paid");
}

// Subscribes its virtual method under the name of the base class, while Lobby unsubscribes it
// under its own name.
struct Screen : Object {
  void Listen(Event<int>& event) { event.Subscribe<&Screen::OnChanged>(this); }

 protected:
  virtual void OnChanged(int) { trace += "screen"; }
  void OnHidden(int) { trace += "hidden "; }
};
// The second base of Lobby, so it doesn't begin where the Lobby does. OnSound reads volume to show
// that it was called with the right address.
struct Sounds {
  int volume = 7;
  virtual ~Sounds() = default;

 protected:
  void OnSound(int) { trace += std::to_string(volume) + " "; }
};
class Lobby : public Screen, public Sounds {
 public:
  void ListenToAll(Event<int>& event) {
    event.Subscribe<&Lobby::OnPrivate>(this);
    event.Subscribe<&Lobby::OnHidden>(this);
    event.Subscribe<&Lobby::OnSound>(this);
  }
  void Mute(Event<int>& event) { event.Unsubscribe<&Lobby::OnChanged>(this); }

 private:
  void OnChanged(int) override { trace += "lobby"; }
  // Takes a reference and is const, though the event passes a plain int; a handler need not match
  // the event's signature exactly.
  void OnPrivate(const int& value) const { trace += std::to_string(value) + " "; }
};

TEST_F(Callbacks, AnOverrideIsTheHandlerThatItOverrides) {
  auto lobby = New<Lobby>();
  lobby->Listen(event);
  event(0);
  // Listen named Screen::OnChanged and Mute names Lobby::OnChanged. They count as the same
  // handler, so the second call adds nothing.
  lobby->Mute(event);
  event(0);
  EXPECT_EQ(trace, "lobby");
}

TEST_F(Callbacks, TakePrivateConstAndInheritedMethodsAlsoOfASecondBase) {
  auto lobby = New<Lobby>();
  lobby->ListenToAll(event);
  // The 4 is the value passed on and the 7 is the volume of the second base.
  event(4);
  EXPECT_EQ(trace, "4 hidden 7 ");
}

// The protected destructor keeps anyone from deleting through the interface, so it needn't be
// virtual.
struct ITicking {
  virtual void OnTick() = 0;
  virtual Event<int>& Ticked() = 0;

 protected:
  ~ITicking() = default;
};
struct Watch : Object, ITicking {
  Event<int> ticked;
  void OnTick() override { ticked(1); }
  Event<int>& Ticked() override { return ticked; }
};

TEST_F(Callbacks, AnInterfaceIsNamedTheSameWayWhenSubscribingAndUnsubscribing) {
  auto watch = New<Watch>();
  Ref<ITicking> ticking = watch;
  ticking->Ticked().Subscribe<&Listener::On>(a);
  Event<> tick;
  tick.Subscribe<&ITicking::OnTick>(ticking);
  // Unlike an override in a derived class, a method named through an interface is a handler
  // different from that of the class, so this removes nothing. The tick after it still arrives;
  // the one after the matching call does not.
  tick.Unsubscribe<&Watch::OnTick>(watch);  // another handler
  tick();
  tick.Unsubscribe<&ITicking::OnTick>(ticking);
  tick();
  EXPECT_EQ(trace, "A");
}

void OnQuit(int) { trace += "quit"; }
void OnSave(int) { trace += "save"; }

TEST_F(Callbacks, FunctionsWithoutAnObjectAreHandlersToo) {
  event.Subscribe<&OnQuit>();
  event.Subscribe<&OnSave>();
  event.Unsubscribe<&OnQuit>();
  event(0);
  EXPECT_EQ(trace, "save");
  // Two actions bound separately to the same function are equal, which is what lets Unsubscribe
  // find one.
  EXPECT_TRUE(Action<int>(Bind<&OnQuit>()) == Action<int>(Bind<&OnQuit>()));
}

TEST_F(Callbacks, ActionsAreValuesThatAreComparedJoinedAndParted) {
  Action<int> both = Bind<&Listener::On>(a);
  both += Bind<&Listener::On>(b);
  Action<int> closure = {a, [](int) { trace += "c"; }}, copy = closure;
  Action<int> alike = {a, [](int) { trace += "c"; }};
  both += closure;
  both -= copy;
  // Same text and same owner, but written separately: closures are equal only to their own copies,
  // so this takes nothing away, while the copy above took the closure out.
  both -= alike;
  both(0);
  EXPECT_EQ(trace, "AB");
  EXPECT_TRUE(copy == closure);
  EXPECT_FALSE(alike == closure);
  both -= Bind<&Listener::On>(b);
  EXPECT_TRUE(both == Action<int>(Bind<&Listener::On>(a)));
  both -= Bind<&Listener::On>(a);
  EXPECT_FALSE(both);
  both(0);  // does nothing
}

TEST_F(Callbacks, AFunctionAnswersWithItsLatestHandlerAndThrowsWithoutOne) {
  Func<int(int)> twice = {a, [](int x) { return 2 * x; }};
  twice += Func<int(int)>(a, [](int x) { return 3 * x; });
  // Both functions run on the same 4, and 3 * 4 from the later one is the answer.
  EXPECT_EQ(twice(4), 12);
  EXPECT_THROW(Func<int(int)>()(4), NullReferenceError);
  Func<int(int)> gone = {New<Listener>("gone"), [](int x) { return x; }};
  // A function must answer with something, so a lost owner is an error here and isn't skipped as
  // it is in an action.
  EXPECT_THROW(gone(4), NullReferenceError);
}

TEST_F(Callbacks, AnErrorEndsTheCallAndReachesTheCallerAndTheNextCallIsWholeAgain) {
  Action<int> fails = {a, [](int) { throw StateError("no"); }};
  event += fails;
  event.Subscribe<&Listener::On>(a);
  // The failing handler comes first, so the listener after it is not reached and the trace stays
  // empty until the second call.
  EXPECT_THROW(event(0), StateError);
  event -= fails;
  event(0);
  EXPECT_EQ(trace, "A");
  Weak<Listener> watched = a;
  a = nullptr;
  EXPECT_FALSE(watched.Lock());  // the failed call let go of its owners
}

TEST_F(Callbacks, ASubscriptionEndsWithItsHolderWhetherTheEventOrTheHolderGoesFirst) {
  Subscription outlives;
  {
    Event<int> shortLived;
    Subscription dropped = shortLived.Subscribe(Bind<&Listener::On>(a));
    outlives = shortLived.Subscribe(Bind<&Listener::On>(a));
    // Ends one subscription while the event lives, so the call reaches just the other one. That
    // one is ended at the close of the test, when its event is already gone, and must cope with
    // it.
    dropped = {};
    shortLived(0);
  }
  EXPECT_EQ(trace, "A");
}

TEST_F(Callbacks, AGuardedHandlerThatFailsCostsNobodyElseHisTurn) {
  struct Report : Object {
    void OnRace(int) { throw StateError("no network"); }
  };
  auto report = New<Report>();
  GuardedSubscriptions watches;
  // A guarded handler's error goes to the log under the handler's name. The call goes on to the
  // listener and doesn't throw, unlike with a plain subscription.
  watches.To<&Report::OnRace>(event, report);
  event.Subscribe<&Listener::On>(a);
  event(0);
  EXPECT_EQ(trace, "A");
  EXPECT_NE(log.find("OnRace: StateError: no network"), std::string::npos) << log;
  watches.Clear();
  log.clear();
  event(0);
  EXPECT_EQ(log, "");
}

TEST_F(Callbacks, OtherThreadsMaySubscribeWhileTheEventIsCalledButNotCallIt) {
  // Adds an empty name to the trace, so it makes no difference how often it is called. It is
  // declared before the thread, which joins when it is destroyed and so ends before its listener
  // goes.
  auto quiet = New<Listener>("");
  std::jthread other([&] {
    for (int i = 0; i < 5000; ++i) Subscription brief = event.Subscribe(Bind<&Listener::On>(quiet));
    EXPECT_THROW(event(0), StateError);
  });
  for (int i = 0; i < 5000; ++i) event(0);
}

}  // namespace
