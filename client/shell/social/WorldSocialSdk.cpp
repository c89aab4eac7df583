#include "client/shell/social/WorldSocialSdk.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/NamedValues.h"
#include "client/protocol/ServerLine.h"
#include "client/ui/Colors.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Pictures.h"

namespace zantalia {

using namespace runtime;

void WorldSocialSdk::install(const NamedValues& parameters) {
    const std::string url = parameters.text("social").value_or("");
    if (!url.empty()) SocialSdk::install(make<WorldSocialSdk>(url, parameters.text("socialname").value_or("")));
}

// A note on the lamppost, before it hangs there. Calls back once; closing it means no.
struct Note {
    FString title, text, yes;
    std::string heading = {}, picture = {};
};
static void askOr(const Note& note, const Callback<void(bool)>& callback) {
    constexpr int kWidth = 440, kHeight = 320, kLeft = 52, kTop = 84, kTextWidth = 336, kPicture = 96;
    const auto button = make<Dlb>(note.yes);
    const auto box = make<DialogBase2>(
        kWidth, 0, DialogBase2::Dlbs{button, DialogBase2::createDlbNegative(LS("share.facebook.nothanks"))},
        note.title);
    box->resize(kWidth, kHeight + 8, true);
    const auto paper = box->addChild(ArtLibrary::create("Lamppost_Window"));
    paper->setPosition(box->xLeft(), box->yTop());
    double left = paper->x() + kLeft, top = paper->y() + kTop, width = kTextWidth;
    if (!note.picture.empty()) {
        box->addChild(make<SpriteLoader>(kPicture, kPicture, note.picture))->setPosition(left, top);
        left += kPicture + 14;
        width -= kPicture + 14;
    }
    const auto write = [&](const FString& words, const char* font, double size) {
        const auto line =
            box->addChild(TextHelper::buildWrappedText(TextHelper::setFormat(size, font, Colors::Ink), words, width));
        line->setPosition(left, top);
        top += line->height() + 6;
    };
    if (!note.heading.empty()) write(note.heading, Klocalefont::BOLD, 17);
    write(note.text, Klocalefont::NORMAL, 15);
    const auto fYes = std::make_shared<bool>(false);
    button->listen(EventDlbClick::DLB_CLICK, button, [fYes] { *fYes = true; });
    box->listen("close", box, [fYes, callback] { callback(*fYes); });
    box->showModal();
}

static Json givenUp() { return Json::object({{"error_code", 4201}}); }

// --- asking the world ---

void WorldSocialSdk::send(const Ref<HttpRequest>& request, const Answer& callback) {
    const auto onEnd = [request = request.get(), callback](Event& event) {
        callback(event.type() == "complete" ? Json::parse(request->text()) : Json());
    };
    for (const char* end : {"complete", "ioError", "securityError"}) request->listen(end, request, onEnd);
    request->startUnattended();
}

void WorldSocialSdk::post(const std::string& page, const FormVariables& variables, const Answer& callback) {
    const auto request = make<HttpRequest>(url_ + page, HttpMethod::Post);
    request->setVariables(variables);
    // What he does there shows nowhere here: he hears when it didn't get there. Of a payment nobody knows that, and who
    // sells tells him.
    const bool fTold = page != "session" && page != "payments";
    const auto onAnswer = [fTold, callback](const Json& answer) {
        if (fTold && answer.isNull()) ServerLine::refuse();
        callback(answer);
    };
    send(request, {this, onAnswer});
}

void WorldSocialSdk::graph(const std::string& path, const Answer& callback, const FormVariables& parameters,
                           HttpMethod method) {
    const auto request = make<HttpRequest>(urlGraph() + path, method);
    FormVariables variables = parameters;
    variables.emplace_back("access_token", token_);
    request->setVariables(variables);
    // Lists come in a frame, with where they go on.
    const auto onAnswer = [callback](const Json& answer) { callback(answer.has("data") ? answer["data"] : answer); };
    send(request, {this, onAnswer});
}

// --- who is signed in ---

void WorldSocialSdk::onLogin(const Json& answer, const LoginFunction& callback) {
    token_ = answer["accessToken"].text();
    if (token_.empty()) return callback(nullptr);
    const SocialLogin login{
        answer["uid"].text(), token_, answer["signedRequest"].text(), answer["expireDate"].integer()};
    callback(&login);
}

void WorldSocialSdk::init(const LoginFunction& callback) {
    post("session", {}, {this, [this, callback](const Json& answer) { onLogin(answer, callback); }});
}

void WorldSocialSdk::login(const std::vector<std::string>&, const LoginFunction& callback) {
    const auto onChoice = [this, callback](bool fYes) {
        if (!fYes) return callback(nullptr);
        post("join", {}, {this, [this, callback](const Json& answer) { onLogin(answer, callback); }});
    };
    askOr({LS("network.join.title", name_), LS("network.join.text"), LS("network.join.button")}, {this, onChoice});
}

void WorldSocialSdk::logout(const Callback<void()>& callback) {
    token_.clear();
    post("leave", {}, {this, [callback](const Json&) { callback(); }});
}

// --- its dialogs ---

void WorldSocialSdk::dialog(const std::string& name, const Json& parameters, const Answer& callback) {
    if (name == "apprequests") return askFriends(parameters, callback);
    if (name == "pay") return askToPay(parameters["request_id"].text(), callback);
    const auto onChoice = [this, parameters, callback](bool fYes) {
        if (!fYes) return callback(givenUp());
        post("posts", {{"access_token", token_}, {"parameters", parameters.write()}}, callback);
    };
    askOr({.title = LS("network.post.title", name_),
           .text = parameters["description"].text(),
           .yes = LS("network.post.button"),
           .heading = parameters["name"].text(),
           .picture = parameters["picture"].text()},
          {this, onChoice});
}

void WorldSocialSdk::askToPay(const std::string& order, const Answer& callback) {
    const auto onOrder = [this, order, callback](const Json& answer) {
        if (!answer.has("title")) return callback(givenUp());
        const auto onChoice = [this, order, callback](bool fYes) {
            fYes ? post("payments", {{"orderID", order}}, callback) : callback(givenUp());
        };
        askOr({.title = LS("network.pay.title", name_),
               .text = LS("network.pay.text", answer["price"].text()),
               .yes = LS("network.pay.button"),
               .heading = answer["title"].text()},
              {this, onChoice});
    };
    post("order", {{"orderID", order}}, {this, onOrder});
}

// Those that the program names, or anybody who isn't here yet.
void WorldSocialSdk::askFriends(const Json& parameters, const Answer& callback) {
    const auto onFriends = [this, parameters, callback](const Json& friends) {
        const Json& wanted = parameters["to"];
        std::vector<PeopleChoice::Person> people;
        for (const Json& one : friends) {
            if (!wanted.isNull() && std::ranges::count(wanted, one["id"]) == 0) continue;
            people.push_back({one["id"].text(), one["name"].text(), "", one["picture"]["data"]["url"].text()});
        }
        chooseFriends(parameters, people, callback);
    };
    graph(parameters.has("to") ? "/me/friends" : "/me/invitable_friends", {this, onFriends}, {}, HttpMethod::Get);
}

void WorldSocialSdk::chooseFriends(const Json& parameters, const std::vector<PeopleChoice::Person>& people,
                                   const Answer& callback) {
    constexpr int kWidth = 360, kRow = 44, kText = 60;
    const int list = kRow * std::clamp(int(people.size()), 2, 5);
    const auto button = make<Dlb>(LS("network.ask.button"));
    const auto box = make<DialogBase2>(
        kWidth, 0, DialogBase2::Dlbs{button, DialogBase2::createDlbCancel()}, LS("network.ask.title"));
    box->resize(kWidth, kText + list + 8, true);
    const auto words = box->addChild(TextHelper::buildWrappedText(
        Styles::textformatDialogText, FString(parameters["message"].text()), box->dxWidthInner()));
    words->setPosition(box->xLeft(), box->yTop());
    const auto choice = box->addChild(make<PeopleChoice>(box->dxWidthInner(), list));
    choice->setPosition(box->xLeft(), box->yTop() + kText);
    choice->show(people);
    const auto chosen = std::make_shared<std::string>();
    button->listen(EventDlbClick::DLB_CLICK, button, [chosen, choice = choice.get()] {
        for (const std::string& id : choice->chosen()) {
            *chosen += (chosen->empty() ? "" : ",") + id;
        }
    });
    const auto onClose = [this, parameters, chosen, callback] {
        if (chosen->empty()) return callback(givenUp());
        post("requests", {{"access_token", token_}, {"to", *chosen}, {"data", parameters["data"].text()}}, callback);
    };
    box->listen("close", this, onClose);
    box->showModal();
}

// --- photos ---

void WorldSocialSdk::upload(const std::string& albumID, const std::vector<Photo>& photos,
                            const Callback<void(bool)>& callback) {
    uploadNext(albumID, photos, callback);
}

void WorldSocialSdk::uploadNext(const std::string& albumID, std::vector<Photo> photos,
                                const Callback<void(bool)>& callback) {
    if (photos.empty()) return callback(true);
    const Photo photo = photos.front();
    photos.erase(photos.begin());
    const auto request = make<HttpRequest>(urlGraph() + "/" + albumID + "/photos", HttpMethod::Post);
    request->setVariables({{"access_token", token_}, {"message", photo.caption}});
    request->addFile("image", "photo.jpg", encodeJpeg(*photo.image), "image/jpeg");
    const auto onSent = [this, albumID, photos, callback](const Json& answer) {
        answer.has("id") ? uploadNext(albumID, photos, callback) : callback(false);
    };
    send(request, {this, onSent});
}

}  // namespace zantalia
