/*
 * Turns the text of an enumerator list into a table of names and values, and answers lookups by
 * either. The parser descends through one method per level of C++ precedence, from | down to the
 * unary operators, and consumes the text as it goes. The table runs it once on construction, then
 * sorts two lists of indices, by value and by name, for binary search. Names stay views into the
 * declaration's text, which must outlive the table.
 */
#include "platform/data/enum.h"

#include <algorithm>
#include <cctype>
#include <numeric>
#include <stdexcept>

namespace {

bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }

/// Evaluates the text of an enumerator list. The compiler has already accepted it, so it is well formed.
class MemberParser {
 public:
  explicit MemberParser(detail::EnumSource source) : typeName(source.name), rest(source.members) {}

  // An unvalued member is one more than its predecessor: `None = -1, Common, Rare, Epic = 10`
  // gives -1, 0, 1, 10. A trailing comma is accepted, because the next Word is then empty.
  std::vector<EnumTable::Member> Parse() {
    int64_t next = 0;
    for (std::string_view name = Word(); !name.empty(); name = Word()) {
      if (Take("=")) next = Or();
      // Added only after its value is known, so Operand can find earlier members but not this one.
      members.push_back({name, next++});
      if (!Take(",")) break;
    }
    SkipBlanks();
    if (!rest.empty()) Fail(rest);
    return members;
  }

 private:
  // Each level first calls the one that binds tighter: `1 | 2 << 1` is 1 | 4, hence 5.
  int64_t Or() {
    int64_t value = And();
    while (Take("|")) value |= And();
    return value;
  }

  int64_t And() {
    int64_t value = Shift();
    while (Take("&")) value &= Shift();
    return value;
  }

  // The cut to 32 bits matches an enum based on int: `1 << 31` must give -2147483648, or a lookup
  // by the real value would miss it.
  int64_t Shift() {
    int64_t value = Sum();
    while (Take("<<")) value = static_cast<int32_t>(value << Sum());
    return value;
  }

  int64_t Sum() {
    int64_t value = Operand();
    while (true) {
      if (Take("+")) {
        value += Operand();
      } else if (Take("-")) {
        value -= Operand();
      } else {
        return value;
      }
    }
  }

  int64_t Operand() {
    if (Take("-")) return -Operand();
    if (Take("~")) return ~Operand();
    if (Take("(")) {
      const int64_t value = Or();
      Take(")");
      return value;
    }
    const std::string_view word = Word();
    if (!word.empty() && std::isdigit(static_cast<unsigned char>(word.front()))) return Literal(word);
    const auto member = std::ranges::find(members, word, &EnumTable::Member::name);
    if (member == members.end()) Fail(word);
    return member->value;
  }

  // Base 0 reads 0x10 as 16 and 010 as 8. Binary is handled apart: 0b101 loses its prefix and
  // gives 5. Digit separators go first, since stoll would stop at them.
  static int64_t Literal(std::string_view word) {
    std::string digits(word);
    std::erase(digits, '\'');
    return digits.starts_with("0b") ? std::stoll(digits.substr(2), nullptr, 2) : std::stoll(digits, nullptr, 0);
  }

  // Empty, with no symbol consumed, when a symbol or the end comes next.
  std::string_view Word() {
    SkipBlanks();
    const auto inWord = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '\''; };
    const std::string_view word(rest.begin(), std::ranges::find_if_not(rest, inWord));
    rest.remove_prefix(word.size());
    return word;
  }

  bool Take(std::string_view symbol) {
    SkipBlanks();
    if (!rest.starts_with(symbol)) return false;
    rest.remove_prefix(symbol.size());
    return true;
  }

  // Spaces are enough: the # operator of the preprocessor turns line breaks and comments between
  // tokens into single spaces.
  void SkipBlanks() {
    while (rest.starts_with(' ')) rest.remove_prefix(1);
  }

  [[noreturn]] void Fail(std::string_view text) const {
    throw std::logic_error(fmt::format("ENUM({}) cannot evaluate '{}'", typeName, text));
  }

  std::string_view typeName;
  std::string_view rest;
  std::vector<EnumTable::Member> members;
};

}  // namespace

EnumTable::EnumTable(detail::EnumSource source, bool flags)
    : typeName(source.name), flags(flags), members(MemberParser(source).Parse()), byValue(members.size()) {
  std::iota(byValue.begin(), byValue.end(), 0);
  byName = byValue;
  // Stable, so that of several members with one value the first declared stays first, and
  // Find(value) lands on it.
  std::ranges::stable_sort(byValue, {}, [this](size_t index) { return members[index].value; });
  std::ranges::sort(byName, {}, [this](size_t index) { return members[index].name; });
}

const EnumTable::Member* EnumTable::Find(int64_t value) const {
  const auto found = std::lower_bound(byValue.begin(), byValue.end(), value,
                                      [this](size_t index, int64_t sought) { return members[index].value < sought; });
  return found != byValue.end() && members[*found].value == value ? &members[*found] : nullptr;
}

const EnumTable::Member* EnumTable::Find(std::string_view name, bool ignoreCase) const {
  const auto found =
      std::lower_bound(byName.begin(), byName.end(), name,
                       [this](size_t index, std::string_view sought) { return members[index].name < sought; });
  if (found != byName.end() && members[*found].name == name) return &members[*found];
  // The index is ordered by exact case and cannot serve here; the first match in declaration order
  // wins.
  if (ignoreCase) {
    for (const Member& member : members) {
      if (Strings::EqualsIgnoreCase(member.name, name)) return &member;
    }
  }
  return nullptr;
}

std::string EnumTable::Name(int64_t value) const {
  const Member* member = Find(value);
  return member ? std::string(member->name) : std::to_string(value);
}

namespace detail {

std::string SnakeCase(std::string_view name) {
  std::string snake;
  for (char c : name) {
    // No second underscore is added after an existing one: `Hero_Shard` and `HeroShard` both give
    // "hero_shard".
    if (IsUpper(c) && !snake.empty() && snake.back() != '_') snake += '_';
    snake += c;
  }
  return Strings::ToLower(snake);
}

}  // namespace detail
