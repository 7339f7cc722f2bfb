/*
 * Follows the boss of the room: a spawn puts it on the panel, a hit brings it back if another had
 * taken its place, and each frame updates the health bar. When no boss is alive and active, the
 * panel gives way to other content.
 */
#include "combat/actors/base_enemy.h"
#include "config/core/config_utils.h"
#include "config/tables/actor_information_table.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"
#include "platform/data/fields.h"
#include "platform/text/number_text.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

/// The name and the health of the room's boss, at the top of the battle screen. Of several, it shows the one hit last.
class BossPanel : public Component {
 public:
  void OnCreate() override {
    Bus::Subscribe<EnemySpawned>(this, [this](const EnemySpawned& message) {
      const Ref<BaseEnemy> enemy = message.Enemy.As<BaseEnemy>();
      if (!enemy || !HasFlag(enemy->enemyType, EnemyType::Boss)) return;
      Show(enemy);
      // Lasts until the enemy's rental ends, so its later hits do not reach this handler.
      enemy->vitals->OnHitPublished.Subscribe(this, [this, enemy] { Show(enemy); }).Until(enemy->RentalToken());
    });
  }

  void OnFrame() override {
    const bool isFighting = boss && !boss->vitals->IsDead && boss->Owner().IsActive();
    content->SetActive(isFighting);
    instead->SetActive(!isFighting);
    // Capped at 1, so the bar does not grow past its frame.
    if (isFighting) health->GetTransform().SetLocalScale({std::min(boss->vitals->GetHealthPercent(), 1.0f), 1, 1});
  }

 private:
  void Show(const Ref<BaseEnemy>& enemy) {
    // Repeated hits on the same boss skip the lookup of its name.
    if (boss == enemy) return;
    boss = enemy;
    const std::string& object = enemy->Owner().name;
    // The id is the part before the first underscore: "1203_x" gives 1203. Without an underscore
    // the whole name is tried, and a failed parse leaves the label empty.
    const std::optional<int> id = TryParse<int>(object.substr(0, object.find('_')));
    const auto* actor = id ? ConfigUtils::GetDatabase<ActorInformationScriptableObject>()->HasActor(*id) : nullptr;
    nameLabel->SetText(actor ? actor->name.Text() : "");
  }

  Ref<SceneObject> content;
  Ref<SceneObject> instead;  // what has the place at other times
  Ref<Label> nameLabel;
  Ref<Image> health;
  FIELDS(BossPanel, content, instead, nameLabel, health)

  Ref<BaseEnemy> boss;
};

REGISTER_COMPONENT(BossPanel)
