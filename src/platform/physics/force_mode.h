#pragma once

/// A force acts through the next step, an impulse at once.
enum class ForceMode { Force, Impulse };
