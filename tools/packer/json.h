#pragma once

#include "tools/packer/plan.h"

#include <utility>

namespace pack {

// A value in a JSON text, together with the file and line for error messages. The text may contain comments.
struct Json {
    enum Kind { Null, Flag, Number, Text, List, Record };

    Kind kind = Null;
    Place place;
    double number = 0; // for a Flag, 1 means true and 0 false
    std::string text;
    std::vector<Json> items; // the values in a list or record
    std::vector<std::string> names; // the names of a record's values

    const Json* find(const std::string& name) const;
    Json* find(const std::string& name) { return const_cast<Json*>(std::as_const(*this).find(name)); }
    Json take(const std::string& name); // removes the value and returns it; the record must have it
    void set(const std::string& name, Json value); // nested records are merged
    [[noreturn]] void fail(const std::string& why) const { throw Mistake(place, why); }
};

Json parseJson(const std::string& file, const std::string& text);
std::string writeJson(const Json& json); // writes neither blanks nor comments

}
