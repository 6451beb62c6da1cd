using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>What invites players to the pages of the service around the game.</summary>
static class PromotionScreens
{
    const float PictureSize = 300, TextWidth = 560;

    internal static IEnumerable<Sample> Samples =>
    [
        new("Invitation for guests", Guests, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: true, () => { })),
        new("Invitation to become a member", Members, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: false, () => { })),
    ];

    internal static void AddTo(PlayModeScreens screens) =>
        screens.Add(new DeathPromotionController { TouristPromotionTemplate = Guests(), ElitePromotionTemplate = Members() });

    static Panel Guests() => Popup("TouristPromotion.Pavuro", "friend",
        [TM.N_("Find your friends again"), TM.N_("Keep what you reach"), TM.N_("Build worlds of your own")],
        "As a guest you start anew each time. An account costs nothing, and everything you earn stays yours.",
        Page(Buttons.Confirm("Sign up"), new() { Page = static session => session.signupURL, Goto = BrowserCommGotoRequests.GotoSignup }),
        Page(Buttons.Normal("Log in"), new() { Page = static session => session.loginURL, Goto = BrowserCommGotoRequests.GotoLogin }));

    static Panel Members() => Popup("ElitePromotion", "crown",
        [TM.N_("Become a member"), TM.N_("Get on faster as a member")],
        "Members earn more experience in every game, and everybody sees their crown.",
        Page(Buttons.Confirm("Become a member"),
            new() { Page = static session => session.eliteUpgradeURL, Goto = BrowserCommGotoRequests.GotoEliteUpgrade }));

    static Panel Popup(string statistic, string icon, string[] reasons, string text, params ReadOnlySpan<SceneObject> pages)
    {
        var (header, go) = (new Label("Header") { Text = "", Look = TextLook.Title, MaxWidth = TextWidth },
            Buttons.Accent("Go on playing"));
        (go.Height, go.FlexibleWidth, go.Icon) = (72, 1, Assets.Texture("icons/play"));
        var answers = new Row("Pages") { Spacing = Look.Medium };
        foreach (var page in pages)
            answers.Children.Add(page);
        var picture = new Panel("Picture") { Look = PanelLook.Inset, Size = new(PictureSize),
            Children = { Pieces.Icon(icon, size: PictureSize / 2) } };
        return new("Promotion")
        {
            Anchor = Anchor.Centre, Look = PanelLook.Dialog, Padding = Look.Large,
            Components =
            {
                new PromotionPopup { Header = header, Reasons = reasons, Statistic = statistic, ContinueButton = go,
                    AdSign = AdScreens.Sign(go) },
                new BackButtonHandler { InvokedButton = go },
            },
            Children =
            {
                new Row("Invitation")
                {
                    Spacing = Look.Large,
                    Children =
                    {
                        picture,
                        new Column("Words")
                        {
                            Spacing = Look.Large, Align = Align.TopLeft, Width = TextWidth,
                            Children = { header, new Label("Text") { Text = text, MaxWidth = TextWidth }, answers, go },
                        },
                    },
                },
            },
        };
    }

    static PushButton Page(PushButton button, PageButton page)
    {
        button.Calls<PageButton>(static pressed => pressed.Open());
        button.Add(page);
        return button;
    }
}
