#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/IPersonPart.h"
#include "client/avatar/PartPicture.h"
#include "client/rooms/Position.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// One piece of an item that a figure wears: a sleeve, an eye, a hat. It hangs from a marker of the skeleton.
class PersonPart : public runtime::Container, public IPersonPart {
public:
    using Loaded = Callback<void(PersonPart&)>;

    PersonPart(std::string url, std::string category, int layer, std::string source);
    ~PersonPart() override;
    void destroy();
    std::string toString() const { return "[PersonPart " + getPartUrl() + "]"; }

    const std::string& getUrl() const { return url_; }
    bool isPartOfItem(const std::string& url) const { return url_ == url; }
    std::string getPartUrl() const;  // of its art
    const std::string& getMarker() const override { return marker_; }
    void changeMarker(const std::string& marker, const Position& offset);
    void setAnimationMarker(const std::string& marker) { animationMarker_ = marker; }
    const std::string& getAnimationMarker() const { return animationMarker_.empty() ? marker_ : animationMarker_; }
    int getLayer() const { return layer_; }
    int getLayer(int view) const;
    void setLayer(int view, int layer) { viewLayers_[std::size_t(view)] = layer; }
    bool isInGroup() const { return fInGroup_; }
    void setInGroup(bool fInGroup) { fInGroup_ = fInGroup; }

    // Fetches its art. Calls back once, whether that went well or not.
    void load(const Loaded& done);
    void fetchAhead();  // so that load() finds it
    void constructPart(const runtime::DisplayObject& clip, const Loaded& done);
    virtual bool isLoaded() const { return bool(look_.art); }
    // More parts that its art brings, none for most.
    virtual std::vector<Ref<PersonPart>> createPartLayers() { return {}; }
    void remove();  // from the figure

    bool isHead() const { return isItem("head") || isBeard(); }
    bool isBeard() const { return isItem("beard"); }
    bool isHair() const { return isItem("/hair_"); }
    bool isSkin() const { return isItem("/body_") || isHead(); }
    bool isVehicle() const;
    // Whether the item's address has the word, behind the path of images.
    bool isItem(std::string_view word) const { return url_.find(word, path_) != std::string::npos; }
    static std::string_view itemPath(std::string_view url);
    virtual bool isFeature() const { return false; }
    bool isMask() const { return isMask_; }
    bool isTattoo() const { return isTattoo_; }
    bool isEraser() const { return fErases_; }
    void setEraser() { fErases_ = isMask_ = true; }

    // --- how it looks ---
    void setView(double angle);
    bool render(const FigureFrame& frame, bool fForce) override;
    // As it would look from that side with that face.
    PartLook lookFrom(int view, const FigureFace& face) const;
    // Whether it can be drawn as one picture with its neighbours.
    bool isPlain() const { return look_.art && numChildren() == 0 && !fFiltered_; }
    bool isDrawn() const { return look_.art && visible() && !isMask_ && !isTattoo_; }
    void setVisible(bool fVisible);
    int joint(const Skeleton& skeleton);  // that it follows
    bool isRound() const { return fOnHead_ || disableForeshorten_; }
    void setSkinColor(std::uint32_t color) { setChannel(&FigureColors::skin, color); }
    void setHairColor(std::uint32_t color) { setChannel(&FigureColors::hair, color); }
    void setEyeColor(std::uint32_t color) { setChannel(&FigureColors::eye, color); }
    void setEyebrowColor(std::uint32_t color) { setChannel(&FigureColors::brow, color); }
    void setEyes(double scale, runtime::Point offset);
    void setBitmapFill(const std::string& fillType, const runtime::PixelsPtr& pattern);  // "skin"
    virtual void enableAnimation(bool fOn) { fAnimated_ = fOn; }
    void setTattoo(const PersonPart& tattoo);
    void removeTattoo(const PersonPart& tattoo);
    void setMask(const PersonPart& mask);
    void removeMask(const PersonPart& mask);
    using runtime::DisplayObject::setMask;
    bool hasAura() const { return fAura_; }
    void addAura(std::uint32_t color);
    void addFx(const Ref<runtime::DisplayObject>& fx);
    void setFilters(std::vector<runtime::Filter> filters);

    // --- where it is ---
    bool setDepth(double depth) override { return std::exchange(depth_, depth) != depth; }
    double getDepth() const override { return depth_; }
    runtime::Point getPivot() const { return pivot_; }  // what is moved to the marker, in room units
    void setPivot(runtime::Point pivot);
    // Of the head in it, if it is a whole costume; else its own.
    runtime::Rect headBounds(const DisplayObject* space) const;
    virtual int getShoeOffset() const { return shoeOffset_; }
    void setShoeOffset(int offset) { shoeOffset_ = offset; }

    std::string group_;  // where it belongs, if it says so
    bool isMask_ = false;
    int minLayer_ = 0;
    bool isTattoo_ = false;
    bool disableForeshorten_ = false;
    bool canDrawUnderLeg_ = false;

protected:
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(runtime::Point local) const override;
    virtual const std::string& stateOf(const FigureFace& face) const;
    void lookChanged();

    PartLook look_;

private:
    void setChannel(int FigureColors::* channel, std::uint32_t color);
    void artLoaded(std::shared_ptr<const PartArt> art);
    void finishLoading();
    void addOver(PartLook::Over::Kind kind, const PersonPart& part);
    void removeOver(const PersonPart& part);

    std::string url_;
    std::size_t path_ = url_.size() - itemPath(url_).size();  // where the item's own address begins
    std::string marker_, animationMarker_, source_;
    int layer_;
    std::array<std::optional<int>, 7> viewLayers_;
    bool fInGroup_ = false, fErases_ = false, fAura_ = false, fAnimated_ = true;
    int shoeOffset_ = 0;
    double depth_ = 0;
    runtime::Point pivot_;

    Loaded loaded_;
    std::shared_ptr<const PartArt> ahead_;
    bool fDestroyed_ = false;
    mutable std::vector<runtime::DrawingPtr> held_;
    int joint_ = -2;  // -2: not looked up yet
    bool fOnHead_;
    bool fFiltered_ = false;
};

}  // namespace zantalia
