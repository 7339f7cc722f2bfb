/*
 * Builds small UI scenes from JSON and checks where widgets land, which texts are cut off, what
 * the texts read and which pixels are drawn. Scenes come from Show or, for the showcases, from
 * Instantiate; a test then changes the scene or the screen and checks again. Expected rectangles
 * are x, y, width and height in screen pixels with y counted from the bottom, while a captured
 * Bitmap counts y from the top. ExpectAt flushes the layout itself, so a change can be checked
 * without a frame in between.
 */
#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui_test.h"

using UiLayoutTest = UiTest;

TEST_F(UiLayoutTest, AnchorsFollowTheScreenFromFourByThreeToUltraWide) {
  Show(R"({"Corner": {"anchor": "top-right", "at": [-20, -40], "size": [200, 100]},
           "Group": {"children": {"Bar": {"anchor": "bottom-edge", "size": [999, 60], "margin": [10, 0, 30, 0]}}}})");
  // Offsets count from the top right corner: x = 1920 - 20 - 200 = 1700 and y = 1080 - 40 - 100 =
  // 940.
  ExpectAt("Corner", {1700, 940, 200, 100});
  // The anchor stretches the bar sideways, so the margins of 10 and 30 set its width, 1920 - 40 =
  // 1880, and the 999 has no effect.
  ExpectAt("Bar", {10, 0, 1880, 60});

  Screen::SetSize(960, 720);
  // The canvas scales by the smaller of 960 / 1920 and 720 / 1080, so every length halves: x = 960
  // - 10 - 100 = 850.
  ExpectAt("Corner", {850, 650, 100, 50});
  ExpectAt("Bar", {5, 0, 940, 30});

  Screen::SetSize(2520, 1080);
  // Height now gives the smaller ratio, 1, so sizes stay as designed and only the extra width
  // moves the corner: 2520 - 20 - 200 = 2300.
  ExpectAt("Corner", {2300, 940, 200, 100});
  ExpectAt("Bar", {10, 0, 2480, 60});
}

TEST_F(UiLayoutTest, MovesThroughTheTransformAndChangesOfParentAreKept) {
  Show(R"({"Box": {"anchor": "top-right"}, "Other": {"anchor": "bottom-left", "size": 400}})");
  Transform& box = Named("Box").GetTransform();
  box.Translate({-100, 0, 0});
  Screen::SetSize(2020, 1080);
  // The move became part of the anchored offset, so it survives the new screen size: 2020 - 100 -
  // 100 = 1820.
  ExpectAt("Box", {1820, 980, 100, 100});
  EXPECT_EQ(Get<RectTransform>("Box").AnchoredPosition(), Vec2(-100, 0));

  box.SetParent(Named("Other").GetTransform(), false);
  // Passing false keeps the offset, which now counts from the top right of the 400 wide parent: x
  // = 400 - 100 - 100 = 200, y = 400 - 100 = 300.
  ExpectAt("Box", {200, 300, 100, 100});
  box.SetParent(canvas->GetTransform(), true);
  // Passing true keeps the place on the screen instead, although the parent is a different size.
  ExpectAt("Box", {200, 300, 100, 100});
}

TEST_F(UiLayoutTest, ARowSharesItsRoomAndFollowsItsChildren) {
  Show(
      R"({"Row": {"anchor": "bottom-left", "size": [1000, 200], "row": {"spacing": 10, "padding": 20, "align": "top-left"},
           "children": {"A": {"size": 100}, "B": {"grow": 1}, "C": {"grow": 3}, "Free": {"free": true, "anchor": "fill"}}}})");
  ExpectAt("A", {20, 80, 100, 100});
  // Padding, two gaps and A leave 1000 - 40 - 20 - 100 = 840, which the grow weights split 1 to 3
  // into 210 and 630.
  ExpectAt("B", {130, 80, 210, 100});
  ExpectAt("C", {350, 80, 630, 100});
  // A free child takes no room in the row and ignores its padding; its own anchor places it.
  ExpectAt("Free", {0, 0, 1000, 200});

  Named("B").SetActive(false);
  // An inactive child gives up both its share and its gap, so C gets 960 - 100 - 10 = 850.
  ExpectAt("C", {130, 80, 850, 100});
  Named("A").GetTransform().SetAsLastSibling();
  ExpectAt("A", {880, 80, 100, 100});
  Named("C").Destroy();
  Step(2);
  ExpectAt("A", {20, 80, 100, 100});
}

TEST_F(UiLayoutTest, AGridWrapsAndItsColumnGrowsWithIt) {
  Show(
      R"({"Column": {"anchor": "top-left", "size": 340, "fit": "Height", "column": {"spacing": 5, "stretch": true}, "children": {
           "Grid": {"fit": "Height", "grid": {"cell": 100, "spacing": 20}, "children": [
             {"size": 1}, {"size": 1}, {"size": 1}, {"name": "Fourth", "size": 1, "active": false}]},
           "Footer": {"size": 50}}}})");
  // Three cells of 100 with two gaps of 20 fill the 340 exactly, so the grid is one row high and
  // the footer sits at 1080 - 100 - 5 - 50 = 925. The cell size replaces each child's own size of
  // 1.
  ExpectAt("Footer", {0, 925, 340, 50});
  Named("Fourth").SetActive(true);
  // The fourth cell opens a second row, at 1080 - 100 - 20 - 100 = 860. The grid grows to 220 and
  // the column with it, to 220 + 5 + 50 = 275.
  ExpectAt("Fourth", {0, 860, 100, 100});
  ExpectAt("Column", {0, 805, 340, 275});
}

TEST_F(UiLayoutTest, FittedTextsGrowWrapAndGiveWay) {
  Show(R"({"Tip": {"style": "tooltip", "children": {"Text": {"style": "body", "text": "Short", "fit": "Height"}}},
           "Buy": {"style": "button", "text": "A rather long offer", "icon": "ui/plus"},
           "Tight": {"style": "heading", "text": "Far too much for this box", "size": [100, 40]}})");
  const float oneLine = Get<RectTransform>("Tip").Size().y;
  Get<Label>("Text").SetText("A text that is long enough to need a second line and then also a third");
  // Sizes are read directly below, without ExpectAt, so a frame must pass for the longer text to
  // reach its parent.
  Step();
  EXPECT_EQ(Get<Label>("Text").Layout().LineCount(), 3);
  EXPECT_GT(Get<RectTransform>("Tip").Size().y, oneLine + 60);
  EXPECT_LT(Get<RectTransform>("Icon").ScreenRect().XMax(), Get<RectTransform>("Buy").ScreenRect().XMax());

  const std::vector<std::string> overflows = UiInspect::Overflows();
  // Only the text with a fixed box may overflow; the tooltip and the button have to make room for
  // theirs.
  ASSERT_EQ(overflows.size(), 1);
  EXPECT_NE(overflows[0].find("Window/Tight"), std::string::npos);
}

TEST_F(UiLayoutTest, ATextMayBeCutOffOnlyWhereItScrolls) {
  // Edge starts 80 pixels left of the screen. Masked spans 0 to 400 from the middle of a card that
  // ends at 150. Across spans 200 to 600 in a list 400 wide that scrolls only up and down.
  // Scrolled is taller than the list, but scrolling can bring the rest into view, so it must not
  // be reported.
  Show(R"({"Edge": {"style": "heading", "text": "Off the edge", "anchor": "left", "at": [-80, 0], "size": [400, 60]},
           "Card": {"size": [300, 100], "RectMask": {}, "children": {
             "Masked": {"style": "heading", "text": "Behind its card", "at": [200, 0], "size": [400, 60]}}},
           "List": {"style": "scroll", "anchor": "bottom", "size": [400, 100], "content": {"column": 0, "children": {
             "Row": {"size": [400, 60], "children": {
               "Across": {"style": "heading", "text": "Out at its side", "at": [200, 0], "size": [400, 60]}}},
             "Scrolled": {"style": "heading", "text": "Half a line", "size": [400, 170]}}}},
           "Whole": {"style": "heading", "text": "Whole", "anchor": "top", "size": [400, 60]}})");
  std::string cut;
  for (const std::string& problem : UiInspect::Overflows()) cut += problem + "\n";
  EXPECT_EQ(cut,
            "Canvas/Window/Edge: \"Off the edge\" is cut off\n"
            "Canvas/Window/Card/Masked: \"Behind its card\" is cut off\n"
            "Canvas/Window/List/Content/Row/Across: \"Out at its side\" is cut off\n");
}

TEST_F(UiLayoutTest, AFrameThatIsTooSmallForItsButtonsIsReported) {
  Show(R"({"Well": {"style": "well", "size": [400, 230], "column": 20, "children": [
             {"style": "button", "text": "A"}, {"style": "button", "text": "B"}, {"name": "Third", "style": "button"}]}})");
  EXPECT_EQ(UiInspect::Overflows(), std::vector<std::string>{"Canvas/Window/Well is too short"});
  // Two buttons and one gap fit into the 230, so the report has to vanish once the third takes no
  // room.
  Named("Third").SetActive(false);
  EXPECT_EQ(UiInspect::Overflows(), std::vector<std::string>());
}

TEST_F(UiLayoutTest, KeyedTextsFollowTheLocaleUntilTheyAreGivenAFixedOne) {
  Global<AssetStore>().Add("strings/en/probe.json", R"({"level": "Level <b>{0}</b>"})");
  Global<AssetStore>().Add("strings/de/probe.json", R"({"level": "Stufe {0}"})");
  Show(R"({"A": {"style": "button", "key": "probe/level"}, "B": {"style": "body", "key": "probe/level"}})");
  Get<Label>("Label").SetKey({"probe", "level"}, {"7"});
  Get<Label>("B").SetText("Fixed");
  // Tags are left out of the text, and the texts of a branch are joined by single spaces.
  EXPECT_EQ(UiInspect::TextOf(Named("Window")), "Level 7 Fixed");
  Global<StringTables>().SetLocale("de");
  // The keyed text is looked up again with its argument 7 kept, while SetText has cut B loose from
  // its key.
  EXPECT_EQ(UiInspect::TextOf(Named("Window")), "Stufe 7 Fixed");

  Global<AssetStore>().Add("strings/de/Numbers.json", R"({"decimal_mark": ","})");
  Get<Label>("B").SetText("1.5 s in 1.0.3.");
  // Only a plain decimal number takes the locale's mark; 1.0.3 has two dots and the last dot ends
  // the sentence, so both stay.
  EXPECT_EQ(UiInspect::TextOf(Named("B")), "1,5 s in 1.0.3.");
}

TEST_F(UiLayoutTest, ShortFormsReachThePartsOfAnInheritedWidget) {
  Global<AssetStore>().Add("templates/Probe.json",
                           R"({"children": {"Ok": {"style": "button", "text": "Old", "size": [300, 90]}}})");
  Show(R"({"Probe": {"base": "Probe", "children": {"Ok": {"text": "New", "anchor": "bottom-left"}}}})");
  EXPECT_EQ(UiInspect::TextOf(Named("Ok")), "New");
  // The size still comes from the base template, although the override gives only a text and an
  // anchor.
  ExpectAt("Ok", {0, 0, 300, 90});

  Global<AssetStore>().Add("theme/probe.json", R"({"circle": {"style": "circle"}})");
  // An unknown style, a style that names itself and an unknown anchor must each fail with an
  // error; the second could otherwise be followed forever.
  for (const char* wrong :
       {R"({"A": {"style": "nothing"}})", R"({"A": {"style": "circle"}})", R"({"A": {"anchor": "up"}})"}) {
    EXPECT_THROW(Show(wrong), JsonError) << wrong;
  }
}

TEST_F(UiLayoutTest, TheShowcasesFitEveryScreenAndCostNoLayoutWorkAtRest) {
  for (const char* key : {"ShowcasePopup", "ShowcaseMenu", "ShowcaseStyles"}) Instantiate(key, canvas->GetTransform());
  for (const auto [width, height] : {std::pair(1280, 720), {1024, 768}, {2400, 1080}}) {
    Screen::SetSize(width, height);
    // Lets the showcases settle on the new size, so that the count taken below starts from a
    // layout at rest.
    Run(0.5);
    Global<Renderer>().Record();
    EXPECT_EQ(UiInspect::Overflows(), std::vector<std::string>());

    const int64_t before = UiLayout::WorkDone().Total();
    Step(3);
    Global<Renderer>().Record();
    EXPECT_EQ(UiLayout::WorkDone().Total(), before);
  }
}

TEST_F(UiLayoutTest, DrawsInTreeOrderThroughMasksAndGroups) {
  Show(R"({"Lifted": {"anchor": "bottom-left", "size": 10, "box": {"fill": "#0000ff"}, "Canvas": {"sortingOrder": 1}},
           "Back": {"anchor": "fill", "box": {"fill": "#000000"}},
           "Mask": {"anchor": "bottom-left", "RectMask": {}, "CanvasGroup": {"alpha": 0.5},
                    "children": {"Red": {"anchor": "bottom-left", "size": 300, "box": {"fill": "#ff0000"}}}},
           "View": {"WorldView": {"unitSize": 100},
                    "children": {"Disc": {"position": [2, 0], "SpriteRenderer": {"sprite": "effects/disc", "color": "#00ff00"}}}}})");
  const Bitmap& picture = Global<Renderer>().Capture();
  // The lowest byte is red and the third is blue, so 0xff0000 is Lifted: its own canvas with
  // sorting order 1 draws it above siblings that come later.
  EXPECT_EQ(picture.At(5, 1075) & 0xffffff, 0xff0000);
  // Red at half alpha over black gives about 0x80.
  EXPECT_NEAR(picture.At(50, 1030) & 0xffffff, 0x80, 2);
  // The disc's centre is 2 * 100 pixels right of the middle, at 1160, so 1200 lies inside it.
  EXPECT_EQ(picture.At(1200, 540) & 0xffffff, 0x00ff00);
  // Red is 300 wide, but the mask cuts it at its default size of 100, which leaves the black of
  // Back at 150.
  EXPECT_EQ(picture.At(150, 1030) & 0xffffff, 0);
}

TEST_F(UiLayoutTest, AGraphicBlursAndPulsesByItsOwnClockInAPause) {
  Show(R"({"Back": {"anchor": "fill", "box": {"fill": "#000000"}}, "Red": {"size": 200, "box": {"fill": "#ff0000"}}})");
  // Captures a new frame on each call, so a material change made just before it is included.
  const auto colorAt = [](int x) { return Global<Renderer>().Capture().At(x, 540) & 0xffffff; };
  Material& material = Get<Image>("Red").material;
  material.SetFloat("_Blur", 20);
  EXPECT_GT(colorAt(960), 0xf0);
  // The square spans 860 to 1060. A point 6 pixels outside is partly red under a blur of 20, and
  // one 25 pixels outside is untouched.
  EXPECT_NEAR(colorAt(1066), 0x90, 0x50);
  EXPECT_EQ(colorAt(1085), 0);

  material.SetFloat("_Blur", 0);
  material.SetFloat("_RainbowFade", 1);
  const Pixel still = colorAt(960);
  // The material's own time changes the colour even though the fixture has stopped game time.
  material.SetFloat("_UnscaledTime", 0.3f);
  EXPECT_NE(colorAt(960), still);
}
