// Made by tools/content/names.py.
#pragma once

namespace zantalia {

struct TxShared {
    static constexpr char manifest[] = "shared/manifest";
    static constexpr char source[] = "shared";
    static constexpr char shared_atlas[] = "shared/shared";
    struct GenEmoticons {
        static constexpr char angry[] = "shared/emoticons/angry";
        static constexpr char big_eyes[] = "shared/emoticons/big_eyes";
        static constexpr char bubble_blank[] = "shared/emoticons/bubble_blank";
        static constexpr char confusion[] = "shared/emoticons/confusion";
        static constexpr char cry[] = "shared/emoticons/cry";
        static constexpr char deadpan[] = "shared/emoticons/deadpan";
        static constexpr char disgust[] = "shared/emoticons/disgust";
        static constexpr char frown[] = "shared/emoticons/frown";
        static constexpr char kiss[] = "shared/emoticons/kiss";
        static constexpr char laugh[] = "shared/emoticons/laugh";
        static constexpr char skeptical[] = "shared/emoticons/skeptical";
        static constexpr char smile[] = "shared/emoticons/smile";
        static constexpr char surprise[] = "shared/emoticons/surprise";
        static constexpr char tongue[] = "shared/emoticons/tongue";
        static constexpr char wink[] = "shared/emoticons/wink";
        static constexpr char yell[] = "shared/emoticons/yell";
    };

    struct GenIcons {
        static constexpr char arrow_medium[] = "shared/icons/arrow_medium";
        static constexpr char arrow_small[] = "shared/icons/arrow_small";
        static constexpr char badge_count[] = "shared/icons/badge_count";
        static constexpr char chips_large[] = "shared/icons/chips_large";
        static constexpr char chips_medium[] = "shared/icons/chips_medium";
        static constexpr char chips_small[] = "shared/icons/chips_small";
        static constexpr char chips_super[] = "shared/icons/chips_super";
        static constexpr char clover_large[] = "shared/icons/clover_large";
        static constexpr char clover_medium[] = "shared/icons/clover_medium";
        static constexpr char clover_small[] = "shared/icons/clover_small";
        static constexpr char coin_350[] = "shared/icons/coin_350";
        static constexpr char coin_large[] = "shared/icons/coin_large";
        static constexpr char coin_medium[] = "shared/icons/coin_medium";
        static constexpr char coin_small[] = "shared/icons/coin_small";
        static constexpr char coin_super[] = "shared/icons/coin_super";
        static constexpr char elite_icon[] = "shared/icons/elite_icon";
        static constexpr char elite_logo[] = "shared/icons/elite_logo";
        static constexpr char facebook_down[] = "shared/icons/facebook_down";
        static constexpr char facebook_over[] = "shared/icons/facebook_over";
        static constexpr char facebook_up[] = "shared/icons/facebook_up";
        static constexpr char gem_350[] = "shared/icons/gem_350";
        static constexpr char gem_large[] = "shared/icons/gem_large";
        static constexpr char gem_medium[] = "shared/icons/gem_medium";
        static constexpr char gem_small[] = "shared/icons/gem_small";
        static constexpr char gem_super[] = "shared/icons/gem_super";
        static constexpr char gem_super_white_stroke[] = "shared/icons/gem_super_white_stroke";
        static constexpr char lock[] = "shared/icons/lock";
        static constexpr char score_350[] = "shared/icons/score_350";
        static constexpr char score_large[] = "shared/icons/score_large";
        static constexpr char score_medium[] = "shared/icons/score_medium";
        static constexpr char score_small[] = "shared/icons/score_small";
        static constexpr char score_super[] = "shared/icons/score_super";
        static constexpr char vip_icon[] = "shared/icons/vip_icon";
        static constexpr char vip_logo[] = "shared/icons/vip_logo";
    };

    struct GenLoading {
        static constexpr char loading_bg[] = "shared/loading/loading_bg";
        static constexpr char loading_fill[] = "shared/loading/loading_fill";
        static constexpr char spinning_coin_01[] = "shared/loading/spinning_coin_01";
        static constexpr char spinning_coin_02[] = "shared/loading/spinning_coin_02";
        static constexpr char spinning_coin_03[] = "shared/loading/spinning_coin_03";
        static constexpr char spinning_coin_04[] = "shared/loading/spinning_coin_04";
        static constexpr char spinning_coin_05[] = "shared/loading/spinning_coin_05";
        static constexpr char spinning_coin_06[] = "shared/loading/spinning_coin_06";
        static constexpr char spinning_coin_07[] = "shared/loading/spinning_coin_07";
        static constexpr char spinning_coin_08[] = "shared/loading/spinning_coin_08";
    };

    struct GenLogos {
        static constexpr char main_logo[] = "shared/logos/main_logo";
        static constexpr char main_logo_1250[] = "shared/logos/main_logo_1250";
        static constexpr char main_logo_2500[] = "shared/logos/main_logo_2500";
    };

    struct GenMascots {
        static constexpr char durezovadod_bingo_001[] = "shared/mascots/durezovadod_bingo_001";
        static constexpr char durezovadod_bingo_002[] = "shared/mascots/durezovadod_bingo_002";
        static constexpr char klondike_solitaire_001[] = "shared/mascots/klondike_solitaire_001";
        static constexpr char max_001[] = "shared/mascots/max_001";
        static constexpr char max_002[] = "shared/mascots/max_002";
        static constexpr char misc_001[] = "shared/mascots/misc_001";
        static constexpr char misc_002[] = "shared/mascots/misc_002";
        static constexpr char misc_003[] = "shared/mascots/misc_003";
        static constexpr char misc_004[] = "shared/mascots/misc_004";
        static constexpr char misc_005[] = "shared/mascots/misc_005";
        static constexpr char misc_006[] = "shared/mascots/misc_006";
        static constexpr char rozuzir_001[] = "shared/mascots/rozuzir_001";
        static constexpr char rozuzir_002[] = "shared/mascots/rozuzir_002";
        static constexpr char veviv_001[] = "shared/mascots/veviv_001";
        static constexpr char veviv_002[] = "shared/mascots/veviv_002";
        static constexpr char veviv_003[] = "shared/mascots/veviv_003";
        static constexpr char veviv_004[] = "shared/mascots/veviv_004";
        static constexpr char veviv_005[] = "shared/mascots/veviv_005";
        static constexpr char veviv_006[] = "shared/mascots/veviv_006";
        static constexpr char veviv_007[] = "shared/mascots/veviv_007";
        static constexpr char veviv_008[] = "shared/mascots/veviv_008";
        static constexpr char veviv_009[] = "shared/mascots/veviv_009";
        static constexpr char veviv_010[] = "shared/mascots/veviv_010";
        static constexpr char veviv_011[] = "shared/mascots/veviv_011";
        static constexpr char veviv_012[] = "shared/mascots/veviv_012";
        static constexpr char veviv_013[] = "shared/mascots/veviv_013";
        static constexpr char veviv_014[] = "shared/mascots/veviv_014";
        static constexpr char veviv_015[] = "shared/mascots/veviv_015";
        static constexpr char veviv_016[] = "shared/mascots/veviv_016";
        static constexpr char veviv_017[] = "shared/mascots/veviv_017";
        static constexpr char veviv_018[] = "shared/mascots/veviv_018";
        static constexpr char veviv_019[] = "shared/mascots/veviv_019";
        static constexpr char vuvodor_solitaire_001[] = "shared/mascots/vuvodor_solitaire_001";
        static constexpr char vuvozizudedi_bingo_001[] = "shared/mascots/vuvozizudedi_bingo_001";
        static constexpr char vuvozizudedi_bingo_002[] = "shared/mascots/vuvozizudedi_bingo_002";
    };

    struct GenSilhouettes {
        static constexpr char female[] = "shared/silhouettes/female";
        static constexpr char male[] = "shared/silhouettes/male";
    };

    struct GenUi {
        struct GenButtons {
            struct GenBack {
                static constexpr char down[] = "shared/ui/buttons/back/down";
                static constexpr char over[] = "shared/ui/buttons/back/over";
                static constexpr char up[] = "shared/ui/buttons/back/up";
            };

            struct GenBuy {
                static constexpr char down[] = "shared/ui/buttons/buy/down";
                static constexpr char over[] = "shared/ui/buttons/buy/over";
                static constexpr char up[] = "shared/ui/buttons/buy/up";
            };

            struct GenClear {
                static constexpr char down[] = "shared/ui/buttons/clear/down";
                static constexpr char over[] = "shared/ui/buttons/clear/over";
                static constexpr char up[] = "shared/ui/buttons/clear/up";
            };

            struct GenClose {
                static constexpr char down[] = "shared/ui/buttons/close/down";
                static constexpr char over[] = "shared/ui/buttons/close/over";
                static constexpr char up[] = "shared/ui/buttons/close/up";
            };

            struct GenHelp {
                static constexpr char down[] = "shared/ui/buttons/help/down";
                static constexpr char over[] = "shared/ui/buttons/help/over";
                static constexpr char up[] = "shared/ui/buttons/help/up";
            };

            struct GenPrimary {
                static constexpr char down[] = "shared/ui/buttons/primary/down";
                static constexpr char over[] = "shared/ui/buttons/primary/over";
                static constexpr char up[] = "shared/ui/buttons/primary/up";
            };

            struct GenSecondary {
                static constexpr char down[] = "shared/ui/buttons/secondary/down";
                static constexpr char over[] = "shared/ui/buttons/secondary/over";
                static constexpr char up[] = "shared/ui/buttons/secondary/up";
            };

            struct GenTextbox {
                static constexpr char up[] = "shared/ui/buttons/textbox/up";
            };

            static constexpr GenBack Back{};
            static constexpr GenBuy Buy{};
            static constexpr GenClear Clear{};
            static constexpr GenClose Close{};
            static constexpr GenHelp Help{};
            static constexpr GenPrimary Primary{};
            static constexpr GenSecondary Secondary{};
            static constexpr GenTextbox Textbox{};
        };

        struct GenCheckbox {
            static constexpr char over[] = "shared/ui/checkbox/over";
            static constexpr char selected[] = "shared/ui/checkbox/selected";
            static constexpr char selected_over[] = "shared/ui/checkbox/selected_over";
            static constexpr char up[] = "shared/ui/checkbox/up";
        };

        struct GenDialogs {
            struct GenStandard {
                static constexpr char background[] = "shared/ui/dialogs/standard/background";
                static constexpr char grooved_window[] = "shared/ui/dialogs/standard/grooved_window";
                static constexpr char header_highlight[] = "shared/ui/dialogs/standard/header_highlight";
                static constexpr char top_divider[] = "shared/ui/dialogs/standard/top_divider";
            };

            static constexpr GenStandard Standard{};
        };

        struct GenDropdown {
            static constexpr char down[] = "shared/ui/dropdown/down";
            static constexpr char over[] = "shared/ui/dropdown/over";
            static constexpr char up[] = "shared/ui/dropdown/up";
        };

        struct GenRadio {
            static constexpr char over[] = "shared/ui/radio/over";
            static constexpr char selected[] = "shared/ui/radio/selected";
            static constexpr char selected_over[] = "shared/ui/radio/selected_over";
            static constexpr char up[] = "shared/ui/radio/up";
        };

        struct GenScrollbar {
            static constexpr char gutter_up[] = "shared/ui/scrollbar/gutter_up";
            static constexpr char thumb_down[] = "shared/ui/scrollbar/thumb_down";
            static constexpr char thumb_over[] = "shared/ui/scrollbar/thumb_over";
            static constexpr char thumb_up[] = "shared/ui/scrollbar/thumb_up";
        };

        static constexpr GenButtons Buttons{};
        static constexpr GenCheckbox Checkbox{};
        static constexpr GenDialogs Dialogs{};
        static constexpr GenDropdown Dropdown{};
        static constexpr GenRadio Radio{};
        static constexpr GenScrollbar Scrollbar{};
    };

    static constexpr GenEmoticons Emoticons{};
    static constexpr GenIcons Icons{};
    static constexpr GenLoading Loading{};
    static constexpr GenLogos Logos{};
    static constexpr GenMascots Mascots{};
    static constexpr GenSilhouettes Silhouettes{};
    static constexpr GenUi Ui{};
};

struct TxBrackwell {
    static constexpr char manifest[] = "login/brackwell_migration/manifest";
    static constexpr char source[] = "login/brackwell_migration";
    static constexpr char avatar_box[] = "login/brackwell_migration/avatar_box";
    static constexpr char brackwell_moving_boxes[] = "login/brackwell_migration/brackwell_moving_boxes";
    static constexpr char brackwell_moving_qvlogoburst[] = "login/brackwell_migration/brackwell_moving_qvlogoburst";
    static constexpr char brackwell_moving_ztlogoburst[] = "login/brackwell_migration/brackwell_moving_ztlogoburst";
};

}  // namespace zantalia
