#include "client/payment/phone/SpriteCountryPicker.h"

#include "client/assets/SADLoader.h"
#include "client/boot/Interface.h"
#include "client/core/text/CountryData.h"
#include "client/core/text/Utf.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/RecordList.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteCountryPicker::SpriteCountryPicker(const Xml& providers) { readProviders(providers); }

void SpriteCountryPicker::readProviders(const Xml& node) {
    for (const Xml& child : node.children()) {
        readProviders(child);
        if (child.name() != "row") continue;
        countries_.push_back(
            {.code = lowerCase(child.child("country").text()),
             .fBoku = child.child("boku_available").text() == "true",
             .preference = child.child("preference").text() == "2" ? PhoneProvider::TxtNation : PhoneProvider::Boku});
    }
}

void SpriteCountryPicker::selectNewLocaleAndLanguage(const std::string& country, const std::string& language) {
    locale_ = lowerCase(country);
    language_ = language;
    provider_ = PhoneProvider::None;
    fBoku_ = false;
    for (const Country& one : countries_) {
        if (one.code != locale_) continue;
        provider_ = one.preference;
        fBoku_ = one.fBoku;
    }
    showCountry();
    dispatchEvent(Event(UPDATE));
}

void SpriteCountryPicker::showCountry() {
    constexpr double kFlagScale = 0.5, kFlagWidth = 44, kLinkTop = 24;
    clearProviderUI();
    if (line_) line_->removeFromParent();
    line_ = addChild(make<Sprite>());
    flag_ = line_->addChild(make<SADLoader>());
    flag_->setScale(kFlagScale);
    flag_->load(Interface::imagePathOffset() + "i/shared/flags2/" + upperCase(locale_) + ".png");
    auto name = line_->addChild(TextHelper::buildDialogText(
        CountryData::getName(upperCase(locale_)), Styles::textformatDialogHeading, Styles::textformatDialogText.color));
    name->setX(kFlagWidth);
    // The chooser has the hosted provider's countries.
    if (std::ranges::none_of(countries_, &Country::fBoku)) return;
    auto change =
        line_->addChild(addLink(LS("shell.mobile.changecountry"), {this, &SpriteCountryPicker::chooseCountry}));
    change->setPosition(kFlagWidth, kLinkTop);
}

Ref<LocaleTextField> SpriteCountryPicker::addLink(const FString& text, const Callback<void()>& onClick) {
    auto link = TextHelper::buildDialogText(text, Styles::textformatDialogHyperlink);
    link->setMouseEnabled(true);
    link->setButtonMode(true);
    link->listen("click", this, [onClick] { onClick(); });
    return link;
}

// --- the other provider ---

void SpriteCountryPicker::buildProviderUI() {
    constexpr double kLeft = 220;
    clearProviderUI();
    if (!fBoku_) return;
    link_ = provider_ == PhoneProvider::Boku
                ? TextHelper::buildDialogText("boku", Styles::textformatDialogText)
                : addLink("boku", {this, &SpriteCountryPicker::switchProvider});
    link_->setX(kLeft);
    addChild(link_);
}

void SpriteCountryPicker::clearProviderUI() {
    if (link_) link_->removeFromParent();
    link_ = nullptr;
}

void SpriteCountryPicker::switchProvider() {
    provider_ = provider_ == PhoneProvider::TxtNation ? PhoneProvider::Boku : PhoneProvider::TxtNation;
    clearProviderUI();
    dispatchEvent(Event(UPDATE));
}

// --- another country ---

void SpriteCountryPicker::chooseCountry() {
    Interface::call("kvMobileUnload");
    std::vector<std::string> codes;
    for (const Country& one : countries_) {
        if (one.fBoku) codes.push_back(upperCase(one.code));
    }
    const auto chosen = [this](const std::string& country) {
        if (country.empty() || lowerCase(country) == locale_) {
            Interface::call("kvMobileReload");
        } else {
            selectNewLocaleAndLanguage(country, language_);
        }
    };
    make<DialogCountryChooser>(DialogCountryChooser::Function(this, chosen), codes)->showModal();
}

static constexpr int kRow = 30, kAroundRows = 128, kHighest = 340;

static Ref<DisplayObject> makeCountry(const std::string& code, const LazyimgDob& cell) {
    auto row = make<Sprite>();
    row->setName(code);
    DrawUtils::fillRect(row->graphics(), 0, 0, cell.dxWidth(), cell.dyHeight(), 0, 0);  // all of it can be tapped
    auto name = TextHelper::buildDialogText(CountryData::getName(code), Styles::textformatDialogText, Colors::Ink);
    row->addChild(name)->setPosition(8, (cell.dyHeight() - name->height()) / 2);
    return row;
}

DialogCountryChooser::DialogCountryChooser(const Function& onChosen, const std::vector<std::string>& countries)
    : DialogBase2(300, std::min(kHighest, kAroundRows + kRow * int(countries.size())), {createDlbClose()},
                  LS("profile.about_me.country.dialog.title")) {
    using Countries = RecordList<std::string>;
    layout();
    std::vector<std::string> codes = CountryData::getAlphaCountryCodes();
    std::erase_if(codes, [&](const std::string& code) { return std::ranges::count(countries, code) == 0; });
    std::ranges::stable_partition(codes, [](const std::string& code) { return code == "US"; });
    const auto choose = [this, onChosen](const std::string& code) {
        close();
        onChosen(code);
    };
    auto list = addChild(make<Countries>(
        dxWidthInner(), dyHeightInner(),
        Countries::Rows{.height = kRow, .make = &makeCountry, .chosen = {this, choose}}));
    list->setPosition(xLeft(), yTop());
    list->show(codes);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [onChosen] { onChosen(""); });
}

}  // namespace zantalia
