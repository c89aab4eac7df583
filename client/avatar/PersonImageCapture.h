#pragma once
#include <optional>

#include "client/avatar/PersonSnapshot.h"
#include "runtime/Pixels.h"

namespace zantalia {

// Photographs a figure: the whole of it, and its head in two sizes. The server keeps the pictures for everybody's cards
// and lists. A copy stands for them, so nobody sees the figure turn. One object for each use; it needs nobody to hold
// it. Raises "complete" when the pictures are taken and "uploadfinished" when the server has the heads.
class PersonImageCapture : public runtime::EventDispatcher {
public:
    static constexpr double kBodyScaleDefault = 0.44;
    static constexpr char COMPLETE[] = "complete";
    static constexpr char UPLOAD_FINISHED[] = "uploadfinished";

    void captureBitmap(const Person& person, bool fSendToServer = true);
    // As the player's own pictures. Calls when the server has them, or will not.
    void saveImageToServer(const Person& person, const Callback<void()>& done = nullptr);

    // The player's pictures show him as he was. His device knows it: he may go before they are taken, and has them
    // taken when he is back.
    static bool isDue();
    static void setDue(bool fDue);
    // When the player chose something last. Earlier pictures lack it; so does his figure in the room until it hears.
    static inline double lastChoice = 0;

    void setFilename(std::string name) { fileName_ = std::move(name); }  // of the body
    void setSize(int width, int height);                                 // of the body; 0: as it needs
    void setScale(double scale) { scale_ = scale; }
    void setAngle(double radians) { angle_ = radians; }  // of the body; else one of three
    void cleanup();

    bool success() const { return fSuccess_; }
    const runtime::PixelsPtr& body() const { return body_; }
    const runtime::PixelsPtr& head() const { return head_; }           // the large one
    const runtime::Rect& headBounds() const { return headBounds_; }    // in the body's picture
    std::string getCroppingBounds(double width, double height) const;  // "x,y,width,height" around the head

    // --- for others (PersonImageExport.cpp) ---
    // Has the web server make a file of the figure.
    void captureClip(const Person& person, bool fIncludeAssets = true);
    const std::string& avatarURL() const { return avatarURL_; }
    // Where a partner's pages find the pictures, and how to cut them.
    std::string getBrackwellJSONData(bool fPrimary = false) const;
    static inline std::string partnerSource;  // what the partner calls this world

private:
    enum class Pose { Body, Head, LargeHead, Done };
    struct Upload {
        std::string fileName;
        runtime::PixelsPtr picture;
    };

    void onFrame();
    void pose(double angle, const std::string& animation);
    bool isPosed() const;
    void finish();
    bool drawBody();
    void drawInto(int width, int height, const runtime::Rect& body);
    void drawTrimmed(const runtime::Rect& body, const runtime::Rect& head);
    void drawHead(int width, int height);
    void upload();
    void send(const Upload& upload, const std::string& bytes);
    void onHeadSaved(bool fSaved);
    void end();

    std::string fileName_ = "body.png";
    int width_ = 0, height_ = 0;
    double scale_ = kBodyScaleDefault;
    std::optional<double> angle_;

    Ref<PersonSnapshot> figure_;  // while it is photographed
    double shownScale_ = 1;       // of the figure itself
    Pose pose_ = Pose::Done;
    int frames_ = 0;
    double takenAt_ = 0, giveUpAt_ = 0;
    bool fSend_ = false, fAllCostume_ = false;
    int userid_ = 0;  // who sends them
    std::vector<Upload> uploads_;
    int headsOnTheirWay_ = 0, versionBefore_ = 0;
    bool fHeadsSaved_ = true;
    bool fPasses_ = false;  // what they show, such as the colour of a sweet
    Callback<void()> done_;
    Ref<PersonImageCapture> self_;  // until all is done

    bool fSuccess_ = false;
    runtime::PixelsPtr body_, head_;
    runtime::Rect headBounds_;
    std::string avatarURL_;
    Ref<runtime::EventDispatcher> request_;
};

}  // namespace zantalia
