#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "localworld/World.h"
#include "runtime/Codec.h"
#include "runtime/Json.h"

namespace localworld {

// A player of a few lines, without a program around him.
class Visitor {
public:
    explicit Visitor(Ref<World> world, std::string device = "device")
        : world_(std::move(world)), device_(std::move(device)) {}
    ~Visitor() {
        for (const Ref<Connection>& connection : {info, town}) {
            if (connection) connection->closed();
        }
    }

    // As the guest of that id, or as a new one.
    bool signIn(int guest = 0) {
        runtime::HttpQuery query;
        query.method = runtime::HttpMethod::Post;
        query.url = "http://127.0.0.1:8090/guestdevicelogin";
        query.setHeader("Content-Type", "application/x-www-form-urlencoded");
        query.body = runtime::formEncode(
            {{"machine-id", device_},
             {"userid", std::to_string(guest)},
             {"gender", "f"},
             {"figure", figure},
             {"locale", locale}});
        const auto reply = runtime::Json::parse(world_->answer(query).body);
        id = int(reply["userID"].integer());
        session = reply["sessionID"].text();
        return reply["status"].integer() == 0;
    }

    void enter(const std::string& room = "arcadia-boardwalk-exterior", int owner = 0) {
        info = open();
        town = open(true);
        zantalia::Handshake hello{.program = Long::fromInt(program), .session = session, .heard = arrived[0]};
        say(info, MsgTag::kTagMessageInitializeConnection, hello);
        if (beforeRoom) beforeRoom();
        hello.heard = arrived[1];
        hello.wish = {.type = "town", .room = room, .owner = owner};
        say(town, MsgTag::kTagMessageInitializeConnection, hello);
        // A program that is led elsewhere loads that room, and asks for it.
        const auto there = last<TownStatus>(MsgTag::kTagMessageTownStatus);
        if (there.room != room)
            say(town, MsgTag::kTagMessageChangeRoom,
                RoomWish{.room = there.room, .owner = there.owner, .details = there.details});
        if (const Person* me = world_->person(id)) stand(me->at());
    }
    // Signs out. Whose lines only break may come back.
    void leave() { world_->signedOut(id); }
    void loseLines() {
        for (const Ref<Connection>& connection : {town, info}) connection->closed();
    }
    // As when a phone has ended his program: the next one enters.
    void beginAnew() {
        loseLines();
        ++program;
        arrived[0] = arrived[1] = 0;
    }
    // There, at once.
    void stand(const Spot& spot) {
        say(town, MsgTag::kTagMessagePosition,
            zantalia::StandAt{std::int16_t(spot.x), std::int16_t(spot.y), std::int16_t(spot.z)});
    }

    void say(const Ref<Connection>& on, const Message& message) { on->received(frameOf(message)); }
    void say(const Ref<Connection>& on, MsgTag kind, const auto& record) { say(on, *messageWith(kind, record)); }
    void chat(const std::string& text) { say(town, MsgTag::kTagMessageChat, zantalia::RoomChat{id, text}); }
    // Sends it on the connection for his own affairs and gives the reply.
    Ref<Message> ask(const Message& question) {
        say(info, question);
        return heard.back();
    }
    Ref<Message> ask(MsgTag kind, const auto& wish) { return ask(*messageWith(kind, wish)); }
    // auto reply = visitor.answer<CrewStatus>(kind, wish);
    template <class Reply>
    Reply answer(MsgTag kind, const auto& wish) {
        return zantalia::readRecord<Reply>(*ask(kind, wish));
    }

    Ref<Connection> open(bool fTown = false) {
        const auto hear = [this, fTown](std::string_view frame) {
            if (fDeadLines) return;
            ++arrived[fTown];
            heard.push_back(messageOf(frame));
        };
        return world_->connect({hear, [this] { ++closes; }, from});
    }
    Ref<Message> last(MsgTag kind) const {
        auto found =
            std::find_if(heard.rbegin(), heard.rend(), [&](const Ref<Message>& m) { return m->getTag() == kind; });
        return found == heard.rend() ? nullptr : *found;
    }
    // Its record, empty when he has heard none.
    template <class Record>
    Record last(MsgTag kind) const {
        const Ref<Message> message = last(kind);
        return message ? zantalia::readRecord<Record>(*message) : Record();
    }

    runtime::HttpReply page(const std::string& path, const runtime::FormVariables& variables) const {
        runtime::HttpQuery query;
        query.url = "http://127.0.0.1:8090/" + path + "?" + runtime::formEncode(variables);
        query.setHeader("Cookie", "loginid=" + session);
        return world_->answer(query);
    }

    std::string figure;  // chosen at the front door: then he is received first
    std::string locale = "en";
    int id = 0, closes = 0;
    int program = 1;  // another one has begun anew
    std::string session;
    Ref<Connection> info, town;
    std::function<void()> beforeRoom;  // on a slow line it takes a while to get there
    std::vector<Ref<Message>> heard;
    std::string from;         // another machine of the network
    bool fDeadLines = false;  // and the world doesn't know it
    int arrived[2] = {};      // messages, on the own line and the room's

private:
    Ref<World> world_;
    std::string device_;
};

}  // namespace localworld
