#pragma once

namespace zantalia {

class ShellSettings;

// For editions whose partner sells on a page of his own: it opens in the browser.
void openPaymentPage(const ShellSettings& settings);

}  // namespace zantalia
