/*
 * Turns the text lists of things to make into rows. `readRows` gathers the list files, and
 * `readList` takes them line by line: a line in brackets sets the folder for the lines after it,
 * and another line becomes one or more rows. The copies come from `expand`, or from `fillIn` with
 * the records of a table, and `readWords` then cuts each copy into name, words, options and text.
 * Painters later ask a row for its options, and the row remembers each question, so `checkOptions`
 * can find the ones that nobody asked for.
 */
#include "tools/packer/rows.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

std::vector<std::string> split(const std::string& text, char separator)
{
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        parts.push_back(part);
    // `getline` reports no empty part after a last separator, and nothing at all for an empty
    // text. Adding it here turns "a," into "a" and "", and means that the result has at least one
    // part, which `fillIn` relies on.
    if (text.empty() || text.back() == separator)
        parts.emplace_back();
    return parts;
}

// Returns the parts of "a,b,c", or the numbers of "1..12". For "01..12", all numbers have two digits.
std::vector<std::string> alternatives(const std::string& text)
{
    auto dots = text.find("..");
    if (dots == std::string::npos)
        return split(text, ',');
    // `stoi` throws if one of the sides doesn't begin with a number, and `readList` adds the place
    // to that error.
    int first = std::stoi(text.substr(0, dots)), last = std::stoi(text.substr(dots + 2));
    // A leading zero makes the first number's length the width for all: "001..12" gives 001 to
    // 012, while "0..12" has width 1 and gets no extra zeros.
    size_t width = text[0] == '0' ? dots : 0;
    std::vector<std::string> numbers;
    for (int n = first; n <= last; ++n) {
        auto digits = std::to_string(n);
        numbers.push_back(std::string(width > digits.size() ? width - digits.size() : 0, '0') + digits);
    }
    return numbers;
}

// Replaces each {...} in a line by the result of `value` for the text between the braces.
template <class F>
std::string replaceBraces(const std::string& line, F&& value)
{
    std::string result;
    size_t at = 0;
    for (size_t open; (open = line.find('{', at)) != std::string::npos;) {
        auto close = line.find('}', open);
        if (close == std::string::npos)
            throw std::runtime_error("'{' without '}'");
        result += line.substr(at, open - at) + value(line.substr(open + 1, close - open - 1));
        // Goes on behind the brace, so inserted text isn't searched again, and a value that
        // contains '{' stays as it is.
        at = close + 1;
    }
    return result + line.substr(at);
}

std::vector<std::string> expand(const std::string& line)
{
    size_t count = 0;
    // This pass only counts the alternatives and drops the resulting text. Checking here that all
    // counts agree lets the second pass use `i` as an index in every brace.
    replaceBraces(line, [&](const std::string& inside) {
        auto size = alternatives(inside).size();
        if (count && count != size)
            throw std::runtime_error("all braces of a row need the same number of alternatives");
        count = size;
        return "";
    });
    if (!count)
        return { line };
    std::vector<std::string> lines;
    for (size_t i = 0; i < count; ++i)
        lines.push_back(replaceBraces(line, [&](const std::string& inside) { return alternatives(inside)[i]; }));
    return lines;
}

std::string fillIn(const std::string& line, const Record& record)
{
    return replaceBraces(line, [&](const std::string& inside) {
        auto colon = inside.find(':');
        auto field = record.find(inside.substr(0, colon));
        if (field == record.end())
            throw std::runtime_error("the table has no field '" + inside.substr(0, colon) + "'");
        if (colon == std::string::npos)
            return field->second;
        auto choices = split(inside.substr(colon + 1), ',');
        auto index = std::max(0, std::atoi(field->second.c_str()));
        // Limits the index to the choices there are. For {element:grey,plum,jade}, the value 1
        // gives plum and 9 gives jade. A negative value gives grey, and so does text that isn't a
        // number, because `atoi` returns 0 for it.
        return choices[std::min<size_t>(index, choices.size() - 1)];
    });
}

void readList(Plan& plan, const std::filesystem::path& path, std::vector<Row>& rows)
{
    // Lives outside the lambda so that it lasts from line to line. It starts empty for each list,
    // so a folder doesn't carry over into the next file.
    std::string folder;
    eachLine(readFile(path), [&](int number, std::string line) {
        const auto place = writtenAt(line, { nameOf(plan.sources, path), number });
        plan.attempt([&] {
            try {
                // Reading the first character needs no check, as `eachLine` passes on only lines
                // with content and cuts the blanks before it.
                if (line[0] == '[') {
                    folder = line.substr(1, line.find(']') - 1);
                    return;
                }
                std::vector<std::string> lines;
                if (line.starts_with("each ")) {
                    std::istringstream words(line.substr(5));
                    std::string table, pattern;
                    // The first word names the table. The rest of the line, with its inner spaces,
                    // is the pattern for each record.
                    std::getline(words >> table >> std::ws, pattern);
                    for (auto& record : tableRecords(plan.sources, table))
                        lines.push_back(fillIn(pattern, record));
                } else
                    lines = expand(line);
                for (auto& one : lines) {
                    Row row { place, folder };
                    readWords(row, one);
                    rows.push_back(std::move(row));
                }
            } catch (const Mistake&) {
                // A Mistake goes on unchanged. Other errors, such as those of `expand`, don't know
                // their place and get it below.
                throw;
            } catch (const std::exception& error) {
                throw Mistake(place, error.what());
            }
        });
    });
}

}

std::string Row::option(const std::string& wanted, const std::string& byDefault) const
{
    // Noted even if the row lacks the option, since a painter that falls back to the default has
    // still asked for it.
    asked.insert(wanted);
    auto found = options.find(wanted);
    return found == options.end() ? byDefault : found->second;
}

double Row::number(const std::string& wanted, double byDefault) const
{
    asked.insert(wanted);
    auto found = options.find(wanted);
    if (found == options.end())
        return byDefault;
    char* end = nullptr;
    double value = std::strtod(found->second.c_str(), &end);
    // `strtod` stops at the first character that doesn't fit, so "12px" leaves "px" and fails. An
    // empty value leaves nothing over and needs its own check.
    if (found->second.empty() || *end)
        fail("'" + wanted + "' needs a number");
    return value;
}

void Row::checkOptions() const
{
    for (auto& [option, value] : options)
        if (!asked.contains(option))
            fail("the option '" + option + "' changes nothing here");
}

void readWords(Row& row, const std::string& line)
{
    // Made from the line after its braces are replaced, so the rows of one list line get different
    // keys where their text differs.
    row.key = row.folder + " " + line;
    for (size_t at = 0; (at = line.find_first_not_of(" \t", at)) != std::string::npos;) {
        // A quote counts only at the start of a word. The text keeps its spaces, and a second
        // quoted text replaces the first.
        if (line[at] == '"') {
            auto end = line.find('"', at + 1);
            if (end == std::string::npos)
                row.fail("a quote isn't closed");
            row.text = line.substr(at + 1, end - at - 1);
            at = end + 1;
            continue;
        }
        auto end = std::min(line.find_first_of(" \t", at), line.size());
        auto word = line.substr(at, end - at);
        at = end;
        // A word with '=' is an option wherever it stands, and it is cut at the first '='. The
        // first other word becomes the name if there is none yet.
        if (auto equals = word.find('='); equals != std::string::npos)
            row.options[word.substr(0, equals)] = word.substr(equals + 1);
        else if (row.name.empty())
            row.name = word;
        else
            row.words.push_back(word);
    }
}

std::vector<Row> readRows(Plan& plan, const std::string& name)
{
    std::vector<std::filesystem::path> lists;
    if (auto one = plan.sources.folder / (name + ".txt"); exists(one))
        lists.push_back(one);
    for (auto& folder : plan.sources.subfolders(name)) {
        auto first = lists.size();
        for (auto& entry : std::filesystem::directory_iterator(folder))
            if (entry.path().extension() == ".txt")
                lists.push_back(entry.path());
        // A directory's order isn't specified, so the files are sorted to give the same rows each
        // time. Starting at `first` leaves the lists from earlier places in front.
        std::sort(lists.begin() + long(first), lists.end());
    }
    std::vector<Row> rows;
    for (auto& list : lists)
        readList(plan, list, rows);
    return rows;
}

void eachLine(const std::string& text, const std::function<void(int, const std::string&)>& use)
{
    std::istringstream stream(text);
    int number = 0;
    for (std::string line; std::getline(stream, line);) {
        // Counts skipped lines too, so that the number matches the line in an editor.
        ++number;
        // Lists with Windows line ends would otherwise carry the '\r' into the last word.
        if (!line.empty() && line.back() == '\r')
            line.pop_back();
        if (auto start = line.find_first_not_of(" \t"); start != std::string::npos && line[start] != '#')
            use(number, line.substr(start));
    }
}

}
