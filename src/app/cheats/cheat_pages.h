#pragma once

class UICheat;

// Each gives the controls of one page of the testers' panel their actions.
void AddBattleCheats(UICheat& panel);
void AddPlayerCheats(UICheat& panel);
void AddModeCheats(UICheat& panel);
void AddServerCheats(UICheat& panel);
void AddSummonRates(UICheat& panel);
