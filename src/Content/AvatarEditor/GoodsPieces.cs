/*
 * Builds the object trees that the shop's cells, item page, dialogs and buttons have in common. A
 * tree is made first, then the component that drives it is attached and given references to the
 * parts it changes, so no state is kept here. Card builds on Back, Cell joins the card with a
 * label, a time, a lock, a dot and a price, and Buy joins a price with a lock and light effects.
 * Callers place the returned parts themselves and often fetch the component from them by type.
 */
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Progression;

namespace Pavuro.Content;

/// <summary>Shared parts for items in the shop.</summary>
static class GoodsPieces
{
    /// <summary>
    /// Cell uses this height for the strip itself, to shorten the preview and to lift the time
    /// label, so the three stay in step. In a cell 230 high it leaves 170 for the preview.
    /// </summary>
    const float Strip = 60;

    /// <summary>An image with a background for the item's rarity.</summary>
    internal static (Picture Card, RarityBackground Background, OutfitPreviewer Previewer) Card(string name, float width, float height)
    {
        var (card, background) = Back(name, width, height);
        var picture = new TextureView("Preview") { Anchor = Anchor.Fill };
        var wheel = Pieces.Spinner(56, Color.White.WithAlpha(0.6f));
        picture.Children.Add(wheel);
        card.Children.Add(picture);
        // The previewer sits on the picture and not on the card, so a caller that drops this
        // reference has to search below the card for it.
        return (card, background, picture.Add(new OutfitPreviewer { Picture = picture, Wheel = wheel }));
    }

    /// <summary>The background for a rarity, with rays for special items.</summary>
    internal static (Picture Back, RarityBackground Background) Back(string name, float width, float height)
    {
        // A square of 1.5 times the longer side is wider than the card's diagonal, so the rays
        // reach the corners at any angle. A card of 256 by 350 gets rays of 525, and its diagonal
        // is about 434.
        var rays = new Picture("Rays") { Anchor = Anchor.Center, Sprite = Assets.Texture("effects/rays"),
            Size = new(MathF.Max(width, height) * 1.5f), Color = Color.White.WithAlpha(0.16f) };
        var glow = new Picture("Glow") { Anchor = Anchor.Fill, Sprite = Assets.Texture("effects/soft"),
            Color = Color.White.WithAlpha(0.55f), KeepAspect = false };
        // The mask cuts off the rays, which are larger than the card.
        var card = new Picture(name) { Size = new(width, height), Radius = Look.SmallRadius, KeepAspect = false,
            Components = { new Mask() }, Children = { glow, rays } };
        return (card, card.Add(new RarityBackground { Back = card, Glow = glow, Rays = rays }));
    }

    /// <summary>An item on a page of the shop.</summary>
    internal static ShopItemCell Cell(float width, float height)
    {
        var (card, background, previewer) = Card("Card", width, height);
        // The card follows the size of the cell, and its preview ends above the strip. Find
        // depends on the name "Preview" that Card gives its picture, so the two must change
        // together.
        card.Anchor = Anchor.Fill;
        ((SceneObject)card.Find("Preview")!).Rect.Margins = new(0, 0, 0, Strip);
        var (label, time, locked, (dot, _)) = (Label(), Time(), Lock(44, Look.FaintText), Dot(withCount: false));
        (label.Anchor, label.Position) = (Anchor.TopLeft, new(Look.Small, -Look.Small));
        (time.Anchor, time.Position) = (Anchor.BottomLeft, new(Look.Small, Strip + Look.Small));
        (dot.Anchor, dot.Position) = (Anchor.TopRight, new(-Look.Small, -Look.Small));
        // In the short form the previous price is already in the row, so the Saving row comes back
        // empty and is not used here.
        var price = Price(TextLook.Number, Look.Text, isShort: true);
        var worn = new CheckBox("Worn") { Text = "Wear" };
        // Price, check box and lock have the same centre, so they overlap if more than one is
        // visible. ShopItemCell gets a reference to each.
        var strip = new Picture("Strip")
        {
            Anchor = Anchor.FillBottom, Height = Strip, Color = Look.Inset, KeepAspect = false,
            Children = { Centered(price.Row), Centered(worn), Centered(locked) },
        };
        // The click looks for ShopItemCell only when it happens, because the component is added to
        // the button after this statement. Without padding the card reaches the button's edges.
        var cell = new PushButton("Cell") { Look = ButtonLook.Quiet, Size = new(width, height), Padding = 0,
            Children = { card, strip, label, time, dot }, OnClick = button => button.Get<ShopItemCell>()?.Open() };
        return cell.Add(new ShopItemCell
        {
            Previewer = previewer, Background = background, Label = label.Get<ShopItemBadge>()!, Strip = strip, Price = price.Line,
                Dot = dot,
            TimeLeft = time.Get<TimeLeft>()!, Lock = locked.Get<LevelLock>()!, Worn = worn,
        });

        static T Centered<T>(T part) where T : Box
        {
            part.Anchor = Anchor.Center;
            return part;
        }
    }

    /// <summary>A red dot, with a number if there is room for it.</summary>
    internal static (Picture Dot, Label Count) Dot(bool withCount = true)
    {
        // The radius is half of this, which makes a circle: 36 with radius 18, or 24 with radius
        // 12. The count label is created in both cases and starts empty.
        float size = withCount ? 36 : 24;
        var count = new Label("Count") { Anchor = Anchor.Center, Text = "", Plain = true, Look = TextLook.Caption,
            Color = Look.Text, Wraps = false };
        return (new("Dot") { Size = new(size), Radius = size / 2, Color = Look.Warning, KeepAspect = false, BorderWidth = 2,
            EdgeColor = Color.White.WithAlpha(0.5f), Children = { count } }, count);
    }

    internal static Row Label()
    {
        var (isNew, free, discount) = (Tag("NEW", Look.Confirm, Look.OnConfirm), Tag("FREE", Look.Confirm, Look.OnConfirm),
            Tag("", Look.Warning, Look.Text));
        // Tag returns only its row, so the discount's text is searched for below it. A tag holds a
        // single text, which leaves one possible match.
        return new("Label") { Spacing = Look.Tiny, Children = { isNew, free, discount },
            Components = { new ShopItemBadge { New = isNew, Free = free, Discount = discount, Percent = discount.GetBelow<Text>()! } } };

        static Row Tag(string text, Color back, Color color)
        {
            var label = new Label("Text") { Text = text, Plain = text.Length == 0, Look = TextLook.Caption, Color = color, Wraps = false };
            ((Text)label).Bold = true;
            return new("Tag") { Padding = new(Look.Small, 2), Components = { new Image { Radius = Look.SmallRadius, Color = back } },
                Children = { label } };
        }
    }

    internal static Row Time()
    {
        var text = new Label("Text") { Text = "", Plain = true, Look = TextLook.Caption, Color = Look.Text, Wraps = false };
        // TimeLeft is on the same row as the background, so callers place the row and then read
        // the component from it with Get.
        return new("TimeLeft") { Padding = new(Look.Small, 2), Spacing = Look.Tiny,
            Components = { new Image { Radius = Look.SmallRadius, Color = Look.Panel }, new TimeLeft { Text = text } },
            Children = { Pieces.Icon("time", Look.Text, 24), text } };
    }

    /// <summary>The badge of the required level.</summary>
    internal static Row Lock(float size, Color color)
    {
        // The picture must carry a LevelRequirementPanel, because LevelLock is given that
        // component. The icon beside it is 0.6 times as large, such as 26.4 for a size of 44.
        var badge = AccountPieces.LevelPicture(size);
        return new("Lock") { Spacing = Look.Small, Components = { new LevelLock { Badge = badge.Get<LevelRequirementPanel>()! } },
            Children = { Pieces.Icon("lock", color, size * 0.6f), badge } };
    }

    /// <summary>
    /// It starts with alpha 0 and stays invisible until its colour changes. Callers hand it to a
    /// Shine component as its Light.
    /// </summary>
    internal static Picture Shine() =>
        new("Light") { Anchor = Anchor.FillLeft, Width = 90, Sprite = Assets.Texture("effects/soft"), Color = Color.White.WithAlpha(0),
            KeepAspect = false };

    /// <summary>A light on the edge of a button.</summary>
    static Picture Flare(Anchor anchor) =>
        new("Flare") { Anchor = anchor, Size = new(120, 10), Sprite = Assets.Texture("effects/soft"), Color = Color.White.WithAlpha(0),
            KeepAspect = false };

    /// <summary>A price, with the previous price.</summary>
    /// <param name="isShort">Shows the previous price in the same row. Otherwise it is in a row of its own, with the savings.</param>
    internal static (Row Row, PriceLine Line, Row Saving) Price(TextLook look, Color color, bool isShort = false)
    {
        var (price, before, saved) = (new Label("Price") { Text = "", Plain = true, Look = look, Color = color, Wraps = false },
            Prices.Before(Look.FaintText), new Label("Saved") { Text = "", Plain = true, Color = Look.Confirm, Wraps = false });
        // The icon gets the accent colour beside normal text and otherwise copies the text, as on
        // the buy button, where both use OnConfirm.
        var gold = Pieces.Icon("gold", color == Look.Text ? Look.Accent : color, 30);
        var row = new Row("Cost") { Spacing = Look.Small };
        // The previous price belongs to one parent only: this row in the short form, the saving
        // row otherwise. PriceLine gets the same label either way.
        foreach (var part in isShort ? (Box[])[before, gold, price] : [gold, price])
            row.Children.Add(part);
        var saving = isShort ? new("Saving") : new Row("Saving") { Spacing = Look.Normal, Children = { before, saved } };
        // In the short form the savings label is in no row, so PriceLine gets null for Saved.
        return (row, row.Add(new PriceLine { Price = price, Before = before, Gold = gold, Saved = isShort ? null : (Text)saved }), saving);
    }

    /// <param name="saving">Shown beside the button: the previous price, and the savings.</param>
    internal static PushButton Buy(float width, Action<Button> click, out Row saving)
    {
        var (price, light, locked) = (Price(TextLook.Header, Look.OnConfirm), Shine(), Lock(56, Look.Text));
        var verb = new Label("Text") { Text = "Buy", Look = TextLook.Header, Color = Look.OnConfirm };
        price.Line.Verb = verb;
        price.Row.Children.Add(verb);
        // Add puts the verb at the end. Index 0 moves it to the front, so the row reads "Buy",
        // icon, price.
        verb.SiblingIndex = 0;
        // These labels are also referenced by the PriceLine, but they are outside the button, so
        // the caller has to place the row for them to be seen.
        saving = price.Saving;
        var (top, bottom) = (Flare(Anchor.TopLeft), Flare(Anchor.BottomLeft));
        var button = new PushButton("Buy")
        {
            Look = ButtonLook.Confirm, Width = width, Height = 84, Components = { new Mask() },
            Children = { light, top, bottom, price.Row, locked }, OnClick = click,
        };
        // The initializer runs before the outer Add, so the button already has its Shine component
        // when BuyButton is attached.
        button.Add(new BuyButton
        {
            Button = button, Price = price.Line, Shine = button.Add(new Shine { Light = light, TopFlare = top, BottomFlare = bottom }),
            Lock = locked.Get<LevelLock>()!,
        });
        return button;
    }
}
