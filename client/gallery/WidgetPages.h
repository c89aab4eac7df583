#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

runtime::Ref<runtime::DisplayObject> buildButtonsPage();
runtime::Ref<runtime::DisplayObject> buildDialogsPage();
runtime::Ref<runtime::DisplayObject> buildTextsPage();
runtime::Ref<runtime::DisplayObject> buildListsPage();
runtime::Ref<runtime::DisplayObject> buildItemsPage();
runtime::Ref<runtime::DisplayObject> buildSlotsPage();
runtime::Ref<runtime::DisplayObject> buildTreatsPage();
runtime::Ref<runtime::DisplayObject> buildBuyChipsPage();
runtime::Ref<runtime::DisplayObject> buildPeoplePage();
runtime::Ref<runtime::DisplayObject> buildFormsPage();
runtime::Ref<runtime::DisplayObject> buildLanguagesPage();
runtime::Ref<runtime::DisplayObject> buildLettersPage();
runtime::Ref<runtime::DisplayObject> buildTranslationPage();
runtime::Ref<runtime::DisplayObject> buildShellPage();
runtime::Ref<runtime::DisplayObject> buildChatPage();
runtime::Ref<runtime::DisplayObject> buildChatWindowPage();
runtime::Ref<runtime::DisplayObject> buildFriendsPage();
runtime::Ref<runtime::DisplayObject> buildCardsPage();
runtime::Ref<runtime::DisplayObject> buildPicturesPage();
runtime::Ref<runtime::DisplayObject> buildTexturesPage();
runtime::Ref<runtime::DisplayObject> buildLoadingPage();

}  // namespace zantalia
