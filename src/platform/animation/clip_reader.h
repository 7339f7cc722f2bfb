#pragma once

class Json;
class Rig;

/// Builds a rig's clips from the "poses" and "clips" of its file. Its bones and slots must be there already.
/// A clip whose name begins with `kHiddenClip` only serves as a base for others.
void ReadClips(const Json& poses, const Json& clips, Rig& rig);

inline constexpr char kHiddenClip = '_';
