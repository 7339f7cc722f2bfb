/*
 * The card hands the player's answer to whoever awaits Closed(): the task ends when the card is
 * destroyed, with the answer held at that moment.
 */
#pragma once

#include <string>

#include "platform/core/task.h"
#include "platform/data/fields.h"
#include "platform/services/service_card.h"

class Button;
class Label;

/// Where the player confirms a purchase in the stand-in for the store.
class StoreCard : public ServiceCard {
 public:
  enum class Answer { Cancel, Buy, PayLater };

  static Ref<StoreCard> Open(const std::string& product, const std::string& price);

  Task<Answer> Closed() const { return closed.GetTask(); }

  void OnCreate() override;
  // A card destroyed before any choice still ends the task, as Cancel, so nobody waits for it
  // forever.
  void OnDestroy() override { closed.SetResult(answer); }

 private:
  void Choose(Answer choice);

  Ref<Label> product;
  Ref<Label> price;
  Ref<Button> buy;
  Ref<Button> later;
  Ref<Button> close;
  FIELDS(StoreCard, product, price, buy, later, close)

  Answer answer = Answer::Cancel;
  TaskSource<Answer> closed;
};
