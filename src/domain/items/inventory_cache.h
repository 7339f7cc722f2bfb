#pragma once

/// What is remembered of the inventory between two looks at it. Nothing fills it in, so it never offers a fusion.
struct InventoryCache {
  const bool HasFuse = false;
  const bool HasQuickFuse = false;
};
