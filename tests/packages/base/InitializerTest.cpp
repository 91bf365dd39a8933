/*
 * Runs a chain of parts through the Initializer and records what its progress receiver is told.
 * The parts run one after another in the order they were added, and the progress of the running
 * part is turned into an average over all of them. A failing part stops the chain, and the
 * awaiting caller gets one general error with the cause inside.
 */
#include "packages/base/Runtime/Initialization/Initializer.h"

#include "engine/core/Format.h"
#include "engine/tasks/Wait.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace RiruzuraVozav::Base;

namespace {

struct Part : Object, IInitializable {
  // Reports half before it can fail and needs one frame to finish, so a test can stop between the
  // two reports.
  Task<> Initialize(Ref<IProgressReceiver> progress) override {
    progress->Report(0.5f, "half");
    if (fails) throw StateError("broken");
    co_await NextFrame();
    progress->Report(1);
  }
  bool fails = false;
};

struct Screen : Object, IProgressReceiver {
  void Report(float value) override { told += ToText(value) + " "; }
  void Report(const std::string& message) override { told += "'" + message + "' "; }
  void Report(float value, const std::string& message) override { Report(value), Report(message); }
  std::string told;
};

class InitializerTest : public Running {
 protected:
  // The cast chooses between the overloads of Add, one for receivers and one for parts.
  InitializerTest() { initializer->Add(Ref<IProgressReceiver>(screen)); }
  Ref<Initializer> initializer = New<Initializer>();
  Ref<Screen> screen = New<Screen>();
};

}  // namespace

TEST_F(InitializerTest, RunsInOrderAndTellsTheAverage) {
  initializer->Add(Ref<IInitializable>(New<Part>()));
  initializer->Add(Ref<IInitializable>(New<Part>()));
  Task<> task = initializer->Initialize();
  // The first part runs up to its wait inside the call itself. Its 0.5 is shared between two
  // parts, hence 0.25.
  EXPECT_EQ(screen->told, "0.25 'half' ");
  Frames(3);
  EXPECT_TRUE(task.Done());
  // The averages are (1 + 0) / 2, (1 + 0.5) / 2 and (1 + 1) / 2. The last 1 is an extra report
  // after both parts.
  EXPECT_EQ(screen->told, "0.25 'half' 0.5 '' 0.75 'half' 1 '' 1 '' ");
}

TEST_F(InitializerTest, AFailureEndsItAndIsKeptInside) {
  Ref<Part> broken = New<Part>(), never = New<Part>();
  broken->fails = true;
  initializer->Add(Ref<IInitializable>(broken));
  initializer->Add(Ref<IInitializable>(never));
  // The same part cannot be added twice.
  EXPECT_THROW(initializer->Add(Ref<IInitializable>(never)), StateError);
  std::string reason;
  [](Ref<Initializer> initializer, std::string* reason) -> Task<> {
    try {
      co_await initializer->Initialize();
    } catch (const Error& error) {
      *reason = error.Message() + " " + ErrorInfo(error.Inner()).message;
    }
  }(initializer, &reason)
                                                               .Forget();
  Frames(1);
  EXPECT_EQ(reason, "Initialization process failed. For reason see inner exception. broken");
  // Progress ends at 1 even after a failure, and the second part never started.
  EXPECT_EQ(screen->told, "0.25 'half' 1 ");
}
