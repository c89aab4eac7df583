/*
 * Holds the clothes that a room's description names for its workers, apart for women and men, and
 * puts them on a person or takes them off.
 */
#pragma once
#include <string>
#include <vector>

#include "runtime/Xml.h"

namespace zantalia {

class RoomPerson;

// What people wear who work in a room.
class CustomUniform {
public:
    struct Piece {
        std::string url, location;
    };

    void readFromXML(const std::vector<runtime::Xml>& uniforms);
    // False as soon as one list has a piece; the other may still be empty.
    bool isEmpty() const { return female_.empty() && male_.empty(); }

    void wear(RoomPerson& person) const;
    void remove(RoomPerson& person) const;
    bool isWornBy(const RoomPerson& person) const;

private:
    const std::vector<Piece>& piecesFor(const RoomPerson& person) const;
    std::vector<Piece> female_, male_;
};

}  // namespace zantalia
