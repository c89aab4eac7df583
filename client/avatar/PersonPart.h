#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/avatar/IPersonPart.h"
#include "client/avatar/PartPicture.h"
#include "client/core/helpers/Position.h"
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

    const std::string& getUrl() const { return m_url; }
    bool isPartOfItem(const std::string& url) const { return m_url == url; }
    std::string getPartUrl() const;  // of its art
    const std::string& getMarker() const override { return m_marker; }
    void changeMarker(const std::string& marker, const Position& offset);
    void setAnimationMarker(const std::string& marker) { m_animationMarker = marker; }
    const std::string& getAnimationMarker() const { return m_animationMarker.empty() ? m_marker : m_animationMarker; }
    int getLayer() const { return m_layer; }
    int getLayer(int view) const;
    void setLayer(int view, int layer) { m_viewLayers[std::size_t(view)] = layer; }
    bool isInGroup() const { return m_fInGroup; }
    void setInGroup(bool fInGroup) { m_fInGroup = fInGroup; }

    // Fetches its art. Calls back once, whether that went well or not.
    void load(const Loaded& done);
    void fetchAhead();  // so that load() finds it
    void constructPart(const runtime::DisplayObject& clip, const Loaded& done);
    virtual bool isLoaded() const { return bool(m_look.art); }
    // More parts that its art brings, none for most.
    virtual std::vector<Ref<PersonPart>> createPartLayers() { return {}; }
    void remove();  // from the figure

    bool isHead() const { return isItem("head") || isBeard(); }
    bool isBeard() const { return isItem("beard"); }
    bool isHair() const { return isItem("/hair_"); }
    bool isSkin() const { return isItem("/body_") || isHead(); }
    bool isVehicle() const;
    // Whether the item's address has the word, behind the path of images.
    bool isItem(std::string_view word) const { return m_url.find(word, m_path) != std::string::npos; }
    static std::string_view itemPath(std::string_view url);
    virtual bool isFeature() const { return false; }
    bool isMask() const { return m_isMask; }
    bool isTattoo() const { return m_isTattoo; }
    bool isEraser() const { return m_fErases; }
    void setEraser() { m_fErases = m_isMask = true; }

    // --- how it looks ---
    void setView(double angle);
    bool render(const FigureFrame& frame, bool fForce) override;
    // As it would look from that side with that face.
    PartLook lookFrom(int view, const FigureFace& face) const;
    // Whether it can be drawn as one picture with its neighbours.
    bool isPlain() const { return m_look.art && numChildren() == 0 && !m_fFiltered; }
    bool isDrawn() const { return m_look.art && visible() && !m_isMask && !m_isTattoo; }
    void setVisible(bool fVisible);
    int joint(const Skeleton& skeleton);  // that it follows
    bool isRound() const { return m_fOnHead || m_disableForeshorten; }
    void setSkinColor(std::uint32_t color) { setChannel(&FigureColors::skin, color); }
    void setHairColor(std::uint32_t color) { setChannel(&FigureColors::hair, color); }
    void setEyeColor(std::uint32_t color) { setChannel(&FigureColors::eye, color); }
    void setEyebrowColor(std::uint32_t color) { setChannel(&FigureColors::brow, color); }
    void setEyes(double scale, runtime::Point offset);
    void setBitmapFill(const std::string& fillType, const runtime::PixelsPtr& pattern);  // "skin"
    virtual void enableAnimation(bool fOn) { m_fAnimated = fOn; }
    void setTattoo(const PersonPart& tattoo);
    void removeTattoo(const PersonPart& tattoo);
    void setMask(const PersonPart& mask);
    void removeMask(const PersonPart& mask);
    using runtime::DisplayObject::setMask;
    bool hasAura() const { return m_fAura; }
    void addAura(std::uint32_t color);
    void addFx(const Ref<runtime::DisplayObject>& fx);
    void setFilters(std::vector<runtime::Filter> filters);

    // --- where it is ---
    bool setDepth(double depth) override { return std::exchange(m_depth, depth) != depth; }
    double getDepth() const override { return m_depth; }
    runtime::Point getPivot() const { return m_pivot; }  // what is moved to the marker, in room units
    void setPivot(runtime::Point pivot);
    // Of the head in it, if it is a whole costume; else its own.
    runtime::Rect headBounds(const DisplayObject* space) const;
    virtual int getShoeOffset() const { return m_shoeOffset; }
    void setShoeOffset(int offset) { m_shoeOffset = offset; }

    std::string m_group;  // where it belongs, if it says so
    bool m_isMask = false;
    int m_minLayer = 0;
    bool m_isTattoo = false;
    bool m_disableForeshorten = false;
    bool m_canDrawUnderLeg = false;

protected:
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(runtime::Point local) const override;
    virtual const std::string& stateOf(const FigureFace& face) const;
    void lookChanged();

    PartLook m_look;

private:
    void setChannel(std::int32_t FigureColors::* channel, std::uint32_t color);
    void artLoaded(std::shared_ptr<const PartArt> art);
    void finishLoading();
    void addOver(PartLook::Over::Kind kind, const PersonPart& part);
    void removeOver(const PersonPart& part);

    std::string m_url;
    std::size_t m_path = m_url.size() - itemPath(m_url).size();  // where the item's own address begins
    std::string m_marker, m_animationMarker, m_source;
    int m_layer;
    std::array<std::optional<int>, 7> m_viewLayers;
    bool m_fInGroup = false, m_fErases = false, m_fAura = false, m_fAnimated = true;
    int m_shoeOffset = 0;
    double m_depth = 0;
    runtime::Point m_pivot;

    Loaded m_loaded;
    std::shared_ptr<const PartArt> m_ahead;
    bool m_fDestroyed = false;
    mutable std::vector<runtime::DrawingPtr> m_held;
    int m_joint = -2;  // -2: not looked up yet
    bool m_fOnHead;
    bool m_fFiltered = false;
};

}  // namespace zantalia
