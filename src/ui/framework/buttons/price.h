#pragma once

#include <string>

#include "config/core/base_item.h"

class BaseButton;
class Label;

/// The amount as a whole number, red while the player cannot pay it.
std::string PriceText(const BaseItem& price);
/// This amount, red while the player cannot pay the price.
std::string PriceText(const BaseItem& price, std::string amount);

/// Writes the price, and from then on keeps its colour true: gems may be bought in a window above.
void ShowPrice(const Ref<Label>& label, ItemPtr price);

/// Writes a price into the `Price` of a button with the styles "price game", and turns the button red while the player
/// cannot pay. It can still be pressed, to be told what is missing.
void ShowPrice(BaseButton& button, const ItemPtr& price);
