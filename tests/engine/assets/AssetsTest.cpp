/*
 * Checks how assets, instances and scenes are loaded, shared and freed, on small content files
 * that the fixture writes. Guests count who is there and who has gone, notes remember which thread
 * read them, and a letter refers to notes in several ways. Loads are started first and then
 * finished by running a frame, so many tests look at the state on both sides of that frame.
 */
#include "engine/core/MainThread.h"
#include "engine/json/Value.h"
#include "engine/storage/Files.h"
#include "tests/engine/assets/Content.h"

namespace engine {

/// Knows who was there when it was created.
class Guest : public Component {
 public:
  // Shared by all tests of the program, so a test that reads gone sets it to 0 first. Each new
  // guest overwrites met, which thus tells what the last one saw.
  inline static int met = 0, gone = 0;

 protected:
  void OnCreate() override { met = int(Scene::FindAll<Guest>(true).size()); }
  void OnDestroy() override { ++gone; }
  REFLECTED(Guest);
};
REFLECT(Guest) { BASE(Component); }

class Note : public Asset {
 public:
  std::string text;
  bool isOfWorker = false;
  REFLECTED(Note);
};
REFLECT(Note) { BASE(Asset); }
// The variable is there for its initializer, which registers the loader before any test runs.
static const bool loads =
    Assets::AddLoader<Note>({".txt"}, [](const std::filesystem::path& file) -> Ref<Asset> {
      auto note = New<Note>();
      note->text = Files::Read(file);
      note->isOfWorker = !IsMainThread();
      return note;
    });

/// Refers to notes in all ways that content knows.
class Letter : public Component {
 public:
  Ref<Note> note;
  std::vector<Ref<Note>> more;
  // Holds the address only: loading a letter doesn't read this note.
  AssetRef<Note> later;
  REFLECTED(Letter);
};
REFLECT(Letter) {
  BASE(Component);
  FIELD(note);
  FIELD(more);
  FIELD(later);
}

// Bad.json breaks off in the middle on purpose, and Post takes over Letter and adds to its notes.
struct AssetsTest : Content {
  AssetsTest()
      : Content({{"Lobby.json", R"({"objects": [{"name": "A", "Guest": {}}, {"name": "B", "Guest": {}}]})"},
                 {"Street.json", R"({"objects": [{"name": "C", "Guest": {}}]})"},
                 {"Guest.json", R"({"Guest": {}})"},
                 {"Notes/Hello.txt", "Hello"},
                 {"Notes/Bye.txt", "Bye"},
                 {"Bad.json", R"({"Guest": )"},
                 {"Letter.json", R"({"Letter": {"note": "Notes/Hello", "later": "Notes/Later"}})"},
                 {"Post.json", R"({"use": "Letter", "set": {"Letter.more": ["Notes/Bye"]}})"},
                 {"Notes/Later.txt", "Later"},
                 {"Layers.json", R"(["Default", "Road"])"},
                 {"Labels.json", R"({"Preload": ["Notes/*", "Guest"]})"}}) {}
};

TEST_F(AssetsTest, ALoadEndsInTheFrameButNeverInsideTheCall) {
  // Two loads of one address, which must end with the same object.
  auto note = Assets::Load<Note>("Notes/Hello"), same = Assets::Load(AssetRef<Note>("Notes/Hello"));
  EXPECT_FALSE(note.Done());
  EXPECT_FALSE(note.Result());
  Frames(1);
  EXPECT_EQ(note.Status(), LoadStatus::Succeeded);
  EXPECT_EQ(note.Result()->text, "Hello");
  EXPECT_EQ(note.Result()->Address(), "Notes/Hello");
  EXPECT_EQ(note.Result(), same.Result());
  EXPECT_EQ(note.Result(), Assets::Get<Note>("Notes/Hello"));
}

TEST_F(AssetsTest, UnknownAddressesAreToldApartFromDamage) {
  // Guest exists but isn't a note, and that counts as an unknown address as well. Bad is found and
  // fails only when it is parsed.
  auto unknown = Assets::Load<Note>("Notes/Never"), other = Assets::Load<Note>("Guest");
  auto damaged = Assets::Load<SceneObject>("Bad");
  Frames(1);
  EXPECT_EQ(unknown.Status(), LoadStatus::Failed);
  EXPECT_THROW(std::rethrow_exception(unknown.Error()), UnknownAddress);
  EXPECT_THROW(std::rethrow_exception(other.Error()), UnknownAddress);
  EXPECT_THROW(std::rethrow_exception(damaged.Error()), json::Error);
  EXPECT_FALSE(Assets::Get<Note>("Notes/Never"));
  // An address can't lead out of the content folder.
  EXPECT_FALSE(Assets::Exists("../Notes/Hello"));
  EXPECT_TRUE(Assets::Locate("Notes/Never").empty());
  EXPECT_EQ(Assets::Locate("Notes/Hello").at(0).source, "Notes/Hello.txt");
  EXPECT_EQ(Assets::Locate("Notes/Hello").at(0).type, "engine::Note");
}

TEST_F(AssetsTest, AFailureThatNobodyLooksAtIsLogged) {
  Assets::Load<Note>("Notes/Never");
  // Of the two failed loads one is released at once, and the log must have a single line.
  Assets::Load<Note>("Notes/Never").Release();
  Frames(1);
  EXPECT_EQ(TakeLog(), "Notes/Never: UnknownAddress: there is no 'Notes/Never'\n");
}

TEST_F(AssetsTest, AChainOfLoadsEndsWithinItsFrame) {
  std::string text;
  // The string comes as a parameter, which the coroutine keeps in its own frame, unlike a capture,
  // which stays in the lambda.
  auto read = [](std::string* text) -> Task<> {
    for (const char* address : {"Notes/Hello", "Notes/Bye", "Notes/Hello"}) {
      Ref<Note> note = co_await Assets::Load<Note>(address);
      *text += note->text + " ";
    }
  };
  Task<> task = read(&text);
  EXPECT_EQ(text, "");
  // One frame is enough for three loads of which each begins only when the one before has ended.
  Frames(1);
  EXPECT_EQ(text, "Hello Bye Hello ");
}

TEST_F(AssetsTest, WorkersReadWhatALoadRefersTo) {
  auto post = Assets::Load<Letter>("Post");
  Frames(1);
  ASSERT_EQ(post.Status(), LoadStatus::Succeeded);
  EXPECT_TRUE(post.Result()->note->isOfWorker);
  EXPECT_TRUE(post.Result()->more.at(0)->isOfWorker);
  // Nobody has read this note yet, so Get reads it here on the main thread.
  EXPECT_FALSE(Assets::Get<Note>("Notes/Later")->isOfWorker) << "it is only named";
}

TEST_F(AssetsTest, ReleasingTheHandleOfAnInstanceDestroysIt) {
  auto table = SceneObject::Make("Table");
  auto guest = Assets::Instantiate("Guest", &table->transform());
  auto late = Assets::Instantiate("Guest");
  auto orphan = Assets::Instantiate("Guest", &SceneObject::Make("Chair", &table->transform())->transform());
  // No instance has arrived before the first frame, so the first child is still the chair. With it
  // goes the parent that orphan was meant for, and that load must fail.
  DestroyNow(Ref<SceneObject>(&table->transform().Child(0).sceneObject()));
  // Released before it arrived: no guest may appear for it.
  late.Release();
  Frames(1);
  EXPECT_EQ(table->transform().ChildCount(), 1);
  EXPECT_EQ(orphan.Status(), LoadStatus::Failed);
  EXPECT_EQ(Scene::FindAll<Guest>().size(), 1u);
  guest.Release();
  Frames(1);
  EXPECT_EQ(table->transform().ChildCount(), 0);
}

TEST_F(AssetsTest, ASceneComesToLifeWhenItIsEnteredAndReplacesTheOthers) {
  Guest::gone = 0;
  auto lobby = Assets::LoadScene("Lobby", {.enter = false});
  Frames(1);
  EXPECT_EQ(lobby.Result()->Roots().size(), 2u);
  // Loaded but not entered, the scene has its roots, yet none of its guests can be found.
  EXPECT_FALSE(Scene::FindFirst<Guest>(true));
  lobby.Result()->Enter();
  // Both guests are there by the time the last one is created.
  EXPECT_EQ(Guest::met, 2);
  EXPECT_EQ(&Scene::Active(), &*lobby.Result());

  auto more = Assets::LoadScene("Street", {.additive = true});
  Frames(1);
  EXPECT_EQ(Guest::met, 3);
  EXPECT_EQ(&Scene::Active(), &*lobby.Result());
  // Takes effect in the next frame, and only the guest of this scene goes.
  more.Result()->Unload();
  Frames(1);
  EXPECT_FALSE(more.Result());
  EXPECT_EQ(Guest::gone, 1);

  Assets::LoadScene("Street");
  Frames(1);
  EXPECT_EQ(Guest::gone, 3);
  // The new guest sees only itself, so the two of the lobby were gone before it was created.
  EXPECT_EQ(Guest::met, 1);
  EXPECT_FALSE(lobby.Result());
}

TEST_F(AssetsTest, LabelsNameAssetsAndFolders) {
  EXPECT_EQ(Assets::WithLabel("Preload"),
            (std::vector<std::string>{"Guest", "Notes/Bye", "Notes/Hello", "Notes/Later"}));
  EXPECT_TRUE(Assets::WithLabel("Other").empty());
}

TEST_F(AssetsTest, WhatNobodyRefersToCanBeFreed) {
  auto kept = Assets::Get<Note>("Notes/Hello");
  // A weak reference doesn't keep the note, so after this line only the assets themselves still
  // hold it.
  Weak<Note> dropped = Assets::Get<Note>("Notes/Bye");
  Assets::FreeUnused();
  EXPECT_FALSE(dropped.Lock());
  EXPECT_EQ(Assets::Get<Note>("Notes/Hello"), kept);
}

TEST_F(AssetsTest, AFreedTemplateLeavesItsCopies) {
  Weak<SceneObject> made = Assets::Get<SceneObject>("Guest");
  // The strong reference to the template lasts just for this call; a longer one would keep it
  // alive below.
  Ref<SceneObject> copy = Instantiate(made.Lock());
  Assets::FreeTemplate("Guest");
  EXPECT_FALSE(made.Lock());
  EXPECT_TRUE(copy->Get<Guest>());
  EXPECT_TRUE(Assets::Get<SceneObject>("Guest")) << "it is read again";
}

}  // namespace engine
