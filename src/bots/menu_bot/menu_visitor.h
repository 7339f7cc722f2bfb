#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/ref.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"

class Playtest;
class SceneObject;
class StackedWindow;
class UINoti;

/// Something that the bot does without a red dot telling it to: a way through the menus, and what it presses there.
struct MenuChore {
  std::vector<std::string> way;  // from the main menu
  std::vector<std::string> press;
  std::string confirm;  // what it answers if the game asks
  int times = 1;        // at most, in one round
  FIELDS(MenuChore, way, press, confirm, times)
};

/// A mode that the bot plays beside the campaign.
struct ModeChore {
  std::string name;
  MenuChore start;
  double minutes = 3;
  int plays = 1;  // in a day
  FIELDS(ModeChore, name, start, minutes, plays)
};

/// How the bot behaves in the menus.
struct MenuHabits {
  static constexpr char kKey[] = "playtests/menus";

  std::vector<std::string> claims;      // buttons that give something, pressed wherever they show
  std::vector<std::string> marks;       // signs of something to press: on better gear, and dots that have no kind
  std::vector<std::string> answers;     // buttons that lead on from a popup
  std::vector<std::string> dismissals;  // the same, once there is nothing else to do
  std::vector<std::string> ways_out;    // buttons that close a window which the back key leaves open
  std::vector<std::string> arrows;      // buttons that turn the page of a window
  std::vector<std::string> for_sale;    // kinds of red dots that are not followed, for `spending` sees to them
  std::vector<std::string> wishes;   // kinds of dots, and buttons, that bring no gift but let the player choose or play
  std::vector<std::string> ignored;  // kinds that may stay lit, being a matter of taste or of time
  std::vector<MenuChore> spending;   // done in rounds, until a round buys nothing
  std::vector<MenuChore> glances;    // pages on which things are new until they have been looked at
  std::vector<MenuChore> treats;     // one at a time, in turn, while it can be paid
  std::vector<ModeChore> modes;
  FIELDS(MenuHabits, claims, marks, answers, dismissals, ways_out, arrows, for_sale, wishes, ignored, spending, glances,
         treats, modes)
};

/// Goes through the menus by taps, as a player does who looks in every day. It starts and ends at the main menu.
class MenuVisitor {
 public:
  explicit MenuVisitor(Playtest& playtest);

  /// Claims what can be claimed, follows every red dot, and answers whatever comes up by itself.
  void FollowDots();
  /// Like `FollowDots`, without the dots that are wishes. It returns in which windows the time went, and how many
  /// seconds.
  std::map<std::string, double> ClaimGifts();
  /// Spends what there is, mostly on the hero who has come furthest.
  void Spend();
  /// Turns the pages on which things count as new until they have been looked at.
  void Glance();
  /// Closes what is open. It throws if there is no way back to the main menu.
  void GoHome();
  /// Taps through these buttons, as far as they show. False if one does not.
  bool Go(const std::vector<std::string>& way);
  /// Goes there and presses, each time closing what that opens. False if nothing came of it.
  bool DoChore(const MenuChore& chore);

  /// The dots on the main menu that are still lit, with their kinds. Those that the habits ignore are left out.
  std::vector<std::string> LitDots() const;

  static bool IsInRun();
  bool IsAtMenu() const;  // and nothing covers it
  const MenuHabits& Habits() const { return *habits; }

 private:
  using Objects = std::vector<Ref<SceneObject>>;
  /// What it counts, so as not to try it for ever.
  enum class Try { Press, UselessClaim, Mark, Dot, Material, Lesson, Leave };

  void Settle();
  void CountTime();
  bool TapTutorial();
  bool PressClaim();
  bool PressMarked();
  /// Adds to the piece that the forge is about to make better.
  bool PressMaterial();
  bool FollowDot();
  /// Looks further down a list while the window has a dot that is still lit, or the forge lacks a material.
  bool ScrollOn();
  /// Looks at the next page of a window that has several.
  bool TurnPage();
  bool Answer(const std::vector<std::string>& buttons);
  bool AnswerAny() { return Answer(habits->answers) || Answer(habits->dismissals); }
  void Leave();
  /// Taps the object, and tells whether anything came of it.
  bool Press(SceneObject& object);
  bool PressFirst(const std::vector<std::string>& names);
  /// Chooses a hero on the heroes' page. False if he is not there.
  bool ChooseHero(int hero);
  void GoBackToBestHero();
  void RaiseOtherHeroes();

  Objects ButtonsNamed(const std::vector<std::string>& names) const;
  std::vector<std::string> KindsLit(UINoti& dot, const std::vector<std::string>& ignored) const;

  Playtest& playtest;
  const std::shared_ptr<MenuHabits> habits;
  std::vector<std::string> passedOver;      // kinds of red dots, and buttons, that it leaves alone now
  std::map<std::string, double> secondsIn;  // windows
  std::string lastWindow;                   // and when it came to it
  double lastLook = 0;
  std::map<Try, std::map<std::string, int>> tried;  // how often, by the thing's address, since its window opened
  std::map<std::string, std::string> ownedAtClaim;  // what the player had when he last pressed a button
  size_t nextTreat = 0, nextChore = 0;
};
