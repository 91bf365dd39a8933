#include "packages/base/Runtime/Extensions/BaseExtensions.h"

#include <thread>

#include "engine/json/General.h"
#include "engine/sdk/StandIns.h"
#include "packages/base/Runtime/Extensions/FileExtensions.h"
#include "packages/base/Runtime/Extensions/UniTaskExtensions.h"
#include "packages/base/Runtime/Log/DecoratedLogger/Log.h"
#include "packages/base/Runtime/NativeDialogs/NativeAlertDialog.h"
#include "packages/base/Runtime/ReactiveTypes/ReactiveProperty.h"
#include "packages/base/Runtime/Serialization/SerializableDictionary.h"
#include "tests/engine/Running.h"

using namespace engine;
using namespace RiruzuraVozav::Base;
using RiruzuraVozav::JsonUtils::SerializableDictionary;

using BaseExtensionsTest = Running;

TEST_F(BaseExtensionsTest, LerpClampHoldsItsEndsWhicheverWayTheRangesRun) {
  struct Case {
    float f0, f1, x0, x1, x, expected;
  };
  // In the first case 2.5 lies 0.75 of the way from 10 to 0, which gives 1 - 0.75 = 0.25. Outside
  // the x range the nearer end holds, so 9 gives 4 and -1 gives 0. When both x ends are equal
  // there is no slope, and the middle of 0 and 4 is the answer whatever x is.
  for (Case c : {Case{1, 0, 10, 0, 2.5f, 0.25f}, Case{0, 4, 0, 2, 1, 2}, Case{0, 4, 0, 2, 9, 4},
                 Case{0, 4, 0, 2, -1, 0}, Case{0, 4, 3, 3, 100, 2}, Case{1, 0, 10, 0, 20, 1}}) {
    EXPECT_FLOAT_EQ(MathExtension::LerpClamp(c.f0, c.f1, c.x0, c.x1, c.x), c.expected) << c.x;
  }
  EXPECT_EQ(StringExtension::SanitizeAsIdentifier("Hello World!"), "hello_world");
  // With no usable character left there is no identifier at all, rather than an empty one.
  EXPECT_EQ(StringExtension::SanitizeAsIdentifier("!!!"), std::nullopt);
}

TEST_F(BaseExtensionsTest, FileOperationsSayWhatTheyDid) {
  TemporaryFolder folder;
  std::filesystem::path inner = folder.path / "a" / "b";
  // Creates the missing parent too. The second call finds the folder there and reports that
  // nothing had to be done.
  EXPECT_EQ(FileExtensions::TryCreateDirectory(inner), EFileOperation::Ok);
  EXPECT_EQ(FileExtensions::TryCreateDirectory(inner), EFileOperation::OkSkipped);
  EXPECT_EQ(FileExtensions::TryDeleteFile(folder.path / "none"), EFileOperation::OkSkipped);
  // The folder still holds "b", so deleting takes the contents along.
  EXPECT_EQ(FileExtensions::TryDeleteDirectory(folder.path / "a"), EFileOperation::Ok);
  std::exception_ptr error;
  // The failure comes back as a result and through the pointer, without an exception reaching the
  // caller.
  EXPECT_EQ(FileExtensions::TryCreateDirectory("/proc/nothing/here", &error, false), EFileOperation::Failed);
  EXPECT_TRUE(error);
}

TEST_F(BaseExtensionsTest, ADictionaryIsAListOfPairsInJson) {
  using Dictionary = SerializableDictionary<std::string, int>;
  Dictionary written;
  written.Get() = Map<std::string, int>{{"a", 1}, {"b", 2}};
  std::string text = json::Write(written);
  EXPECT_EQ(text, R"({"_serialized":[{"Key":"a","Value":1},{"Key":"b","Value":2}]})");
  EXPECT_EQ(json::Read<Dictionary>(text).Get(), written.Get());
  // An empty list is an empty dictionary, while a missing list leaves no dictionary at all.
  // Callers have to check for the second case before using it.
  EXPECT_TRUE(json::Read<Dictionary>(R"({"_serialized":[]})").Get()->empty());
  EXPECT_FALSE(json::Read<Dictionary>("{}").Get());
  EXPECT_THROW(json::Read<Dictionary>(R"({"_serialized":[{"Key":"a"},{"Key":"a"}]})"), Error);
}

TEST_F(BaseExtensionsTest, AReactivePropertyTellsOfChangesOrOfAll) {
  using namespace RiruzuraVozav::ReactiveTypes;
  Ref<Object> owner = New<Object>();
  for (auto [mode, times] :
       {std::pair{TypeDispatchEventMode::ValueChange, 1}, {TypeDispatchEventMode::Always, 3}}) {
    auto property = New<ReactiveProperty<int>>(mode);
    int told = 0;
    property->OnValueChanged() += {owner, [&](int) { ++told; }};
    // A new property holds 0, so of 0, 5, 5 only the first 5 is a change, while the other mode
    // tells of all three.
    for (int value : {0, 5, 5}) property->SetValue(value);
    EXPECT_EQ(told, times);
    EXPECT_EQ(property->ToText(), "5");
  }
}

TEST_F(BaseExtensionsTest, AReactivePropertyThatHoldsNoneAlwaysTells) {
  using namespace RiruzuraVozav::ReactiveTypes;
  Ref<Object> owner = New<Object>(), profile = New<Object>();
  auto property = New<ReactiveProperty<Ref<Object>>>(TypeDispatchEventMode::ValueChange);
  std::string told;
  property->OnValueChanged() += {owner, [&](const Ref<Object>& value) { told += value ? "x" : "-"; }};
  // Setting none over none still tells, hence the two dashes at the start, but setting the same
  // profile again does not.
  for (const Ref<Object>& value : {Ref<Object>(), Ref<Object>(), profile, profile, Ref<Object>()}) {
    property->SetValue(value);
  }
  EXPECT_EQ(told, "--x-");
  EXPECT_EQ(New<ReactiveProperty<std::optional<int>>>(TypeDispatchEventMode::Always)->ToText(), "NULL value");
}

TEST_F(BaseExtensionsTest, TheFirstAnswerOfACallbackCounts) {
  Task<int> twice = UniTaskExtensions::AsUniTask<int>([](auto answer) { answer(1), answer(2); });
  // The exception of the callback does not leave this line. It is kept in the task and thrown
  // where the task is awaited.
  Task<int> broken = UniTaskExtensions::AsUniTask<int>([](auto) { throw StateError("no"); });
  int value = 0;
  bool failed = false;
  // The coroutine takes what it needs as parameters instead of captures: a capture lives in the
  // temporary lambda, while parameters are copied into the coroutine. Both tasks have ended
  // already, so it runs through without a frame.
  [](Task<int> twice, Task<int> broken, int* value, bool* failed) -> Task<> {
    *value = co_await twice;
    try {
      co_await broken;
    } catch (const StateError&) {
      *failed = true;
    }
  }(twice, broken, &value, &failed)
                                                                         .Forget();
  EXPECT_EQ(value, 1);
  EXPECT_TRUE(failed);
}

TEST_F(BaseExtensionsTest, AnAnswerFromAnotherThreadIsAwaitedOnTheMainOne) {
  std::jthread thread;
  Task<int> answer =
      UniTaskExtensions::AsUniTask<int>([&](auto answer) { thread = std::jthread([answer] { answer(7); }); });
  // Joining first makes sure that the answer was given on the other thread before anybody awaits
  // it.
  thread.join();
  int got = 0;
  bool onMainThread = false;
  [](Task<int> answer, int* got, bool* onMainThread) -> Task<> {
    *got = co_await answer;
    *onMainThread = ThreadHelper::IsOnMainThread();
  }(answer, &got, &onMainThread)
                                                            .Forget();
  // The waiting coroutine goes on in a frame, which is what brings it back to the main thread.
  Frames(1);
  EXPECT_EQ(got, 7);
  EXPECT_TRUE(onMainThread);
}

TEST_F(BaseExtensionsTest, AnAlertAnswersWithItsButton) {
  using namespace NativeDialog;
  sdk::StandIns::Alerts().answer = 2;
  Ref<NativeAlertDialog> dialog = New<NativeAlertDialog>();
  Task<int> pressed =
      dialog->ShowAsync({" ", "Is it?", Eandroid_IconStatus::Alert, {}, "Yes", {}, "", {}, "No"});
  Frames(3);
  int button = 0;
  [](Task<int> pressed, int* button) -> Task<> { *button = co_await pressed; }(pressed, &button).Forget();
  EXPECT_EQ(button, 3);
  std::string log = TakeLog();
  EXPECT_NE(log.find("a dialog without a title"), log.npos);
  EXPECT_NE(log.find("setNegativeButton Button pressed"), log.npos);
}

TEST_F(BaseExtensionsTest, AnAlertThatCannotBeShownAnswersMinusOne) {
  using namespace NativeDialog;
  struct Broken : sdk::AlertDialogs {
    int answer = 0;
    // Being a coroutine, it hands its exception to whoever awaits the task, not to the caller of
    // Show.
    Task<int> Show(sdk::Alert) override {
      if (answer == 0) throw StateError("no activity");
      co_return answer;
    }
  };
  Ref<Broken> alerts = New<Broken>();
  sdk::AlertDialogs::Use(alerts);
  // 0 makes Show throw, and 3 and -1 are answers that match no button of this dialog. All of them
  // end as -1 with a logged context.
  for (int answer : {0, 3, -1}) {
    alerts->answer = answer;
    int button = 0;
    [](int* button) -> Task<> {
      *button =
          co_await New<NativeAlertDialog>()->ShowAsync({"Oops", "No network", Eandroid_IconStatus::Info});
    }(&button)
                           .Forget();
    EXPECT_EQ(button, -1) << answer;
    const std::string log = TakeLog();
    EXPECT_NE(log.find("exception context: "), std::string::npos) << log;
  }
}
