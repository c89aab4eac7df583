/*
 * Dresses a person for work in a room and undresses them again. The pieces come from the room's
 * description in two lists, and piecesFor picks one by the person's sex at the moment of the call,
 * so wearing, removing and checking agree as long as that stays the same.
 */
#include "client/rooms/CustomUniform.h"

#include <algorithm>

#include "client/rooms/RoomPerson.h"

namespace zantalia {

void CustomUniform::readFromXML(const std::vector<runtime::Xml>& uniforms) {
    // Pieces are added to those already there; a second reading doesn't replace the first.
    for (const runtime::Xml& uniform : uniforms) {
        for (const runtime::Xml& piece : uniform.children("Female"))
            female_.push_back({piece["url"], piece["location"]});
        for (const runtime::Xml& piece : uniform.children("Male")) male_.push_back({piece["url"], piece["location"]});
    }
}

const std::vector<CustomUniform::Piece>& CustomUniform::piecesFor(const RoomPerson& person) const {
    return person.isFemale() ? female_ : male_;
}

void CustomUniform::wear(RoomPerson& person) const {
    for (const Piece& piece : piecesFor(person)) person.wearForRoom(piece.url, piece.location);
}

void CustomUniform::remove(RoomPerson& person) const {
    for (const Piece& piece : piecesFor(person)) person.takeOffForRoom(piece.url);
}

bool CustomUniform::isWornBy(const RoomPerson& person) const {
    const auto& pieces = piecesFor(person);
    // all_of is true for an empty list, so without this check a person with no pieces to wear
    // would count as dressed.
    return !pieces.empty() &&
           std::all_of(pieces.begin(), pieces.end(), [&](const Piece& p) { return person.isWearingItem(p.url); });
}

}  // namespace zantalia
