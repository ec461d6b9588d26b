/*
 * Measures the pictures themselves to make sure that white text stands out where it is drawn, and
 * checks the size of a scaled splash.
 */
#include "UI/about/splashPictures.h"

#include <gtest/gtest.h>
#include <wx/gdicmn.h>
#include <wx/image.h>

namespace {

int brightest(const wxImage& picture, const wxRect& place) {
    int brightness = 0;
    for (int y = place.GetTop(); y <= place.GetBottom(); ++y)
        for (int x = place.GetLeft(); x <= place.GetRight(); ++x)
            brightness = std::max<int>(
                {brightness, picture.GetRed(x, y), picture.GetGreen(x, y), picture.GetBlue(x, y)});
    return brightness;
}

} // namespace

TEST(SplashPictures, WhiteTextIsReadableInItsPlaces) {
    const wxImage splash = splashPicture().ConvertToImage();
    // The places below reach the right edge, 580 + 101 = 681, and would leave a smaller picture.
    ASSERT_EQ(splash.GetSize(), wxSize(681, 485));
    for (const wxRect& place : {wxRect(40, 12, 250, 85), wxRect(580, 12, 101, 20), wxRect(30, 405, 651, 75)})
        EXPECT_LT(brightest(splash, place), 90) << place.x << ", " << place.y;

    const wxImage contributors = contributorsPicture().ConvertToImage();
    EXPECT_LT(brightest(contributors, contributors.GetSize()), 130);
    // Half of 681 by 485 is rounded up.
    EXPECT_EQ(splashPicture(0.5).GetSize(), wxSize(341, 243));
}
