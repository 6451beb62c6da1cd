/*
 * Builds a single overlay with a column of four buttons for trying out ads by hand. The buttons
 * call methods of the AdTest component on the overlay, and that component holds the label at the
 * foot of the column as its output.
 */
using Pavuro.Client.Ads;

namespace Pavuro.Content;

/// <summary>The ads for phones, without a game.</summary>
static class AdsScene
{
    internal static IEnumerable<SceneObject> Build()
    {
        // Made ahead of the tree, since two places need this same label: AdTest as its Output, and
        // the column as its last child.
        var output = new Label("Output") { Text = "", Plain = true, Look = TextLook.Header, Height = 160 };
        yield return new Overlay("Ads")
        {
            Components = { new AdTest { Output = output } },
            Children =
            {
                JoiningScreens.Curtain(),
                new Column("Middle")
                {
                    Anchor = Anchor.Center, Spacing = Look.Normal, Stretch = true, Width = 480,
                    Children =
                    {
                        new PushButton("Initialize") { Text = "Initialize" }.Calls<AdTest>(static test => test.Initialize()),
                        new PushButton("Destroy") { Text = "Destroy" }.Calls<AdTest>(static test => test.Forget()),
                        new PushButton("Rewarded") { Text = "Rewarded ad" }.Calls<AdTest>(static test => test.Request(rewarded: true)),
                        new PushButton("Between") { Text = "Interstitial" }.Calls<AdTest>(static test => test.Request(rewarded: false)),
                        output,
                    },
                },
            },
        };
    }
}
