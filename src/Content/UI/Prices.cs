using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;
using Pavuro.Client.ProgressionScreens;
using Pavuro.Client.UI;
using Pavuro.Foundation;

namespace Pavuro.Content;

/// <summary>
/// Prices and purchases. Buttons that cost gold are green and show the price with a gold icon. Each purchase needs one confirmation.
/// </summary>
static class Prices
{
    /// <summary>Size of the image in a purchase confirmation.</summary>
    internal const float PictureWidth = 592, PictureHeight = 300;

    const float ButtonWidth = 280, ButtonHeight = 72, AnswersWidth = 476;

    /// <summary>For players who can't buy the item.</summary>
    static readonly ButtonLook blocked = new("#4C5869", Look.Text);

    /// <summary>A buy button. Its <see cref="PriceLine"/> shows the price.</summary>
    /// <param name="text">Empty if there is no room for it.</param>
    internal static PushButton Button(string name, string text = "Buy") => Button(name, text, ButtonLook.Confirm);

    /// <summary>A buy button for players who can't buy the item now.</summary>
    internal static PushButton Blocked(string name, string text = "Buy") => Button(name, text, blocked);

    static PushButton Button(string name, string text, ButtonLook look)
    {
        var (price, before) = (Pieces.Number(), Before(look.TextColor.WithAlpha(0.75f)));
        (price.Color, price.Wraps) = (look.TextColor, false);
        var button = new PushButton(name) { Look = look, Padding = new(Look.Medium, Look.Small) };
        if (text.Length > 0)
            button.Text = text;
        var gold = Pieces.Icon("gold", look.TextColor, size: 28);
        foreach (var part in (SceneObject[])[gold, price, before])
            button.Children.Add(part);
        button.Add(new PriceLine { Price = price, Before = before, Gold = gold, Verb = button.Find("Text") });
        return button;
    }

    /// <summary>The price without the discount, struck through.</summary>
    internal static Label Before(Color ink)
    {
        var before = new Label("Before") { Text = "", Plain = true, Look = TextLook.Caption, Color = ink, Wraps = false };
        before.Children.Add(new Picture("Stroke") { Anchor = new(new(0, 0.5f), new(1, 0.5f), new(0.5f)), Height = 2, Color = ink,
            KeepAspect = false });
        return before;
    }

    /// <summary>For sellers: the price that others pay, and the seller's share.</summary>
    internal static Column Earnings(out PriceLine price)
    {
        var (cost, kept) = (GoodsPieces.Price(TextLook.Number, Look.Text, isShort: true),
            new Label("Kept") { Text = "", Look = TextLook.Caption, MaxWidth = 480, Align = Align.Center });
        price = cost.Line;
        kept.Add(new KeptShareText { Text = kept });
        return new("Earnings") { Align = Align.Center, Spacing = Look.Tiny, Children = { PlayersPay(cost.Row), kept } };
    }

    internal static Row PlayersPay(Row price) =>
        new("PlayersPay") { Spacing = Look.Medium, Children = { new Label("Text") { Text = "Players pay" }, price } };

    /// <summary>The confirmation for all purchases. Return buys, Escape cancels.</summary>
    /// <param name="picture">Image of the item.</param>
    /// <param name="window">For the component that sells the item.</param>
    internal static Panel Question(string name, SceneObject picture, out PurchaseWindow window) =>
        Question(name, picture, TooLowLevel().Get<LevelErrorPopup>(), out window);

    /// <summary>Explains that the item requires a higher level.</summary>
    internal static SceneObject TooLowLevel()
    {
        var (own, required) = (AccountPieces.LevelPicture(140), AccountPieces.LevelPicture(140));
        var levels = new Row("Levels")
        {
            Spacing = Look.Huge,
            Children = { Level(own, TM.N_("You have")), Pieces.Icon("next", Look.FaintText, size: 56), Level(required, TM.N_("You need")) },
        };
        return Question("TooLowLevel", levels, tooLowLevel: null, out var window).Add(new LevelErrorPopup { Window = window,
            Own = own.Get<LevelRequirementPanel>()!, Required = required.Get<LevelRequirementPanel>()! }).Object;

        static Column Level(Picture badge, string text) => new("Level")
        {
            Spacing = Look.Small, Align = Align.Center, Children = { badge, new Label { Text = text, Look = TextLook.Caption } },
        };
    }

    static Panel Question(string name, SceneObject picture, LevelErrorPopup? tooLowLevel, out PurchaseWindow window)
    {
        var (title, text, reason) = (new Label("Name") { Text = "", Plain = true, Look = TextLook.Title, FlexibleWidth = 1 },
            new Label("Text") { Text = "", Plain = true, MaxWidth = PictureWidth, Align = Align.Center },
            new Label("Reason") { Text = "", Plain = true, MaxWidth = PictureWidth, Align = Align.Center, Color = Look.Accent });
        var (buy, blockedBuy) = (Button("Buy").Calls<PurchaseWindow>(static window => window.Accept()), Blocked("Blocked"));
        var gold = Buttons.Confirm("Get gold").Calls<PurchaseWindow>(static window => window.GetGold());
        var no = Buttons.Cancel("Not now").Calls<PurchaseWindow>(static window => window.Decline());
        foreach (var button in (PushButton[])[buy, blockedBuy, gold, no])
            button.Height = ButtonHeight;
        // The disabled button shrinks to make room for the button that leads to more gold.
        (buy.MinWidth, blockedBuy.FlexibleWidth, gold.MinWidth) = (ButtonWidth, 1, 0);
        (blockedBuy.Interactable, ((Button)blockedBuy).DisabledAlpha) = (false, 0.8f);
        // Return buys, or closes the window if buying isn't possible.
        (((Button)buy).IsMain, ((Button)no).IsMain) = (true, true);
        picture.Rect.Anchor = Anchor.Center;
        window = new() { Name = title, Text = text, Reason = reason, BuyButton = buy, BlockedButton = blockedBuy, GoldButton = gold,
            No = no.GetBelow<Text>()!, TooLowLevelTemplate = tooLowLevel };
        return new Panel(name)
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog, Spacing = Look.Normal,
            Components = { window, new BackButtonHandler { InvokedButton = no } },
            Children =
            {
                new Row("Head") { Width = PictureWidth, Spacing = Look.Normal, Children = { title, AccountPieces.GoldPill() } },
                new Picture("Picture") { Size = new(PictureWidth, PictureHeight), Color = Look.Inset, Radius = Look.SmallRadius,
                    KeepAspect = false, Children = { picture } },
                text, reason,
                new Row("Answers") { MinWidth = AnswersWidth, Spacing = Look.Normal, Align = Align.Center,
                    Children = { buy, blockedBuy, gold, no } },
            },
        };
    }
}
