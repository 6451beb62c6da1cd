/*
 * Builds the popups that invite players to web pages, all from the common layout in Popup. Each
 * kind of invitation passes its reasons, text and link buttons, and Page turns an ordinary button
 * into a link by attaching a PageButton. WithChoice then adds a second way on, watching an ad, to
 * two of the popups. AddTo hands one template of each kind to DeathPromotionController, while the
 * samples open them directly and initialize them with a callback that does nothing.
 */
using Pavuro.Client.Ads;
using Pavuro.Client.Flow;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>Invites players to the website around the game.</summary>
static class PromotionScreens
{
    /// <summary>
    /// TextWidth limits the header, the text and the column around them alike, so that they wrap at
    /// the same edge.
    /// </summary>
    const float PictureSize = 300, TextWidth = 560;

    /// <summary>
    /// Empty when no game is running or it has no address, so the popups can also be built and
    /// shown as samples.
    /// </summary>
    static string MainPage => QBGameControllerBase.GameOrNull?.PavuroMainpageURL ?? "";

    internal static IEnumerable<Sample> Samples =>
    [
        new("Invitation for guests", Guests, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: true, static _ => { })),
        new("Invitation to become a member", Members, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: true, static _ => { })),
        new("Invitation to the sister site", Sister, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: false, static _ => { })),
        new("Invitation to our own site", Embedded, UIPushOption.Blocking,
            static popup => popup.Get<PromotionPopup>()!.Initialize(withAd: false, static _ => { })),
    ];

    internal static void AddTo(PlayModeScreens screens) =>
        screens.Add(new DeathPromotionController { TouristPromotionTemplate = Guests(), SisterPromotionTemplate = Sister(),
            ElitePromotionTemplate = Members(), EmbeddedPromotionTemplate = Embedded() });

    /// <summary>
    /// The reasons go to PromotionPopup as a list, and the text below them is fixed. The session is
    /// read inside the delegates, not while the popup is built, so a template can exist before
    /// there is a session.
    /// </summary>
    static Panel Guests()
    {
        // Without its minimum width the third button takes less of the row, which has to fit into
        // a column of TextWidth.
        var home = Buttons.Normal("Our page");
        home.MinWidth = 0;
        // The last button has an address only if the session is embedded; otherwise its Page
        // delegate returns an empty string.
        return Popup("TouristPromotion.Pavuro", "friend",
            [TM.N_("Find your friends again"), TM.N_("Keep what you earn"), TM.N_("Build worlds of your own")],
            "As a guest you start anew each time. An account costs nothing, and everything you earn stays yours.",
            Page(Buttons.Confirm("Sign up"), new() { Page = static session => session.signupURL, Goto = BrowserCommGotoRequests.GotoSignup,
                Statistic = "TouristPromotion.Pavuro.Signup" }),
            Page(Buttons.Normal("Log in"), new() { Page = static session => session.loginURL, Goto = BrowserCommGotoRequests.GotoLogin }),
            Page(home, new() { Page = static session => session.embedded ? MainPage : "",
                Goto = BrowserCommGotoRequests.GotoMainpage, Statistic = "TouristPromotion.Pavuro.Redirect" }));
    }

    /// <summary>
    /// The sign-up goes through the session's upgrade address. WithChoice wraps the finished popup
    /// because it needs the continue button to be in its column already.
    /// </summary>
    static Panel Members() => WithChoice(Popup("ElitePromotion", "crown",
        [TM.N_("Become a member"), TM.N_("Level up faster as a member")],
        "Members earn more experience in every game, and everybody sees their crown.",
        Page(Buttons.Confirm("Become a member"),
            new() { Page = static session => session.eliteUpgradeURL, Goto = BrowserCommGotoRequests.GotoEliteUpgrade })));

    static Panel Sister()
    {
        // Serves as the name of the popup and as the beginning of its buttons' names: with
        // ".Signup" added it becomes the statistic of the second button.
        const string Statistic = "TouristPromotion.OrvyGames";
        var popup = Popup(Statistic, "star", [TM.N_("There is more to play")], "Have a look at the games of our sister site.",
            Page(Buttons.Confirm("Have a look"), Way(".Redirect")), Page(Buttons.Normal("Sign up there"), Way(".Signup")));
        // Set after building, since Popup has no parameter for it and the other invitations leave
        // it alone.
        popup.Get<PromotionPopup>()!.CountsAds = true;
        return popup;

        // Both buttons lead to the same address and differ only in their statistic. The address is
        // empty if there is no game or it has no settings for the sister site.
        static PageButton Way(string deed) => new() { Page = static _ => QBGameControllerBase.GameOrNull?.OrvySettings?.Url ?? "",
            Goto = GotoSister, Statistic = Statistic + deed };

        static void GotoSister()
        {
            // Read at the click, so later settings count. Unlike the Page delegate this has no
            // fallback: it needs a running game with these settings.
            var sister = QBGameControllerBase.Game.OrvySettings!;
            BrowserCommGotoRequests.GotoURL(sister.Url, sister.Redirect);
        }
    }

    /// <summary>For players whose game is embedded in another website.</summary>
    static Panel Embedded() => WithChoice(Popup("RegisteredPromotion", "home",
        [TM.N_("Play with more room"), TM.N_("All worlds in one place")],
        "On our own page there are all worlds, and nothing around them.",
        Page(Buttons.Confirm("Go there"),
            new() { Page = static _ => MainPage, Goto = BrowserCommGotoRequests.GotoMainpage })));

    /// <summary>Offers an account as an alternative to watching an ad.</summary>
    static Panel WithChoice(Panel popup)
    {
        // Expects a panel from Popup, whose PromotionPopup already knows its continue button.
        var promotion = popup.Get<PromotionPopup>()!;
        var view = Buttons.Normal("See an advertisement first");
        (view.Icon, view.FlexibleWidth) = (Assets.Texture("icons/film"), 1);
        // Appends to the column that holds the continue button, so the offer stands directly below
        // it.
        promotion.ContinueButton.Object.Parent!.Children.Add(view);
        promotion.ViewAdButton = view;
        return popup;
    }

    /// <summary>
    /// The continue button has three uses: PromotionPopup knows it, AdScreens.Sign is made for it,
    /// and the back key presses it. Going back therefore means playing on.
    /// </summary>
    static Panel Popup(string statistic, string icon, string[] reasons, string text, params ReadOnlySpan<SceneObject> pages)
    {
        // The header stays empty here; PromotionPopup receives it together with the reasons.
        var (header, go) = (new Label("Header") { Text = "", Look = TextLook.Title, MaxWidth = TextWidth },
            Buttons.Accent("Go on playing"));
        (go.Height, go.FlexibleWidth, go.Icon) = (72, 1, Assets.Texture("icons/play"));
        var answers = new Row("Pages") { Spacing = Look.Medium };
        foreach (var page in pages)
            answers.Children.Add(page);
        // The icon is half as large as its panel, 150 in 300, which leaves an even border of 75.
        var picture = new Panel("Picture") { Look = PanelLook.Inset, Size = new(PictureSize),
            Children = { Pieces.Icon(icon, size: PictureSize / 2) } };
        return new("Promotion")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Padding = Look.Large,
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

    /// <summary>
    /// The press handler asks for a PageButton, so the page has to be on the same button. Returns
    /// the button it was given, now changed, so that calls can be nested.
    /// </summary>
    static PushButton Page(PushButton button, PageButton page)
    {
        button.Calls<PageButton>(static pressed => pressed.Open());
        button.Add(page);
        return button;
    }
}
