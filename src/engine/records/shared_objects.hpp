#pragma once
#include <string>
#include <vector>

namespace engine {

// The objects of a JSON text to which several others refer. Such an object is written once, and gets the member "$id"
// as soon as something refers to it.
class SharedObjects {
public:
    bool Add(const void* object);                         // false if it is known already
    int Refer(const void* object);                        // returns its id
    void EndAt(const void* object, std::size_t bracket);  // the place of its closing bracket in the text
    void AddIds(std::string& text);

private:
    struct Entry {
        const void* Object;
        std::size_t End = 0;
        int Id = 0;  // 0 until something refers to the object
    };
    Entry& find(const void* object);

    std::vector<Entry> _entries;
    int _ids = 0;
};

}
