using System.Globalization;
using Pavuro.Client.Accessories;
using Pavuro.Client.UI;

namespace Pavuro.Client.AvatarEditor;

/// <summary>A background whose colors show the rarity of an item. Special offers also have rays.</summary>
public sealed class RarityBackground : Component
{
    public required Image Back { get; set; }

    public required Image Glow { get; set; }

    public required Image Rays { get; set; }

    public static RarityStylesDef StyleOf(AccessoryData accessory) =>
        accessory is { Level: > 0, Cost: 0 } ? Styles.GetAccessoryColorsFromLevel(accessory.Level)
            : Styles.GetAccessoryColorsFromPrice(accessory.Cost);

    /// <param name="seconds">The duration of the color change.</param>
    public void Show(AccessoryData accessory, float seconds = 0)
    {
        var style = StyleOf(accessory);
        Back.FadeColor(style.BackgroundColor, seconds);
        Glow.FadeColor(style.GlowColor.WithAlpha(Glow.Color.A), seconds);
        bool isInBundle = AccessoryDataManager.Catalog?.Bundle.Items.Exists(item => item.MetaDataId == accessory.MetaDataId) == true;
        Rays.Object.SetActive(!accessory.IsOwned && (accessory.IsFeatured || isInBundle));
    }
}

/// <summary>Marks new, free and discounted items in a corner.</summary>
public sealed class ShopItemBadge : Component
{
    public required SceneObject New { get; set; }

    public required SceneObject Free { get; set; }

    public required SceneObject Discount { get; set; }

    public required Text Percent { get; set; }

    /// <param name="withPrice">Whether the item has its own price and isn't only part of a bundle.</param>
    public void Show(AccessoryData accessory, bool withPrice = true)
    {
        // Prices aren't shown if the player's level is too low.
        bool showsPrice = withPrice && !accessory.IsOwned && !LevelLock.IsTooHigh(accessory.Level);
        New.SetActive(!accessory.IsOwned && (accessory.IsNew || accessory.TimeLimit.IsLimited));
        Free.SetActive(showsPrice && accessory.IsFree);
        Discount.SetActive(showsPrice && accessory is { IsFree: false, Discount: > 0 });
        Percent.Value = $"-{accessory.Discount}%";
    }
}

/// <summary>Shows the remaining time of an offer.</summary>
public sealed class TimeLeft : Component
{
    const int MaxHours = 48;

    AccessoryTimelimit? limit;
    int shown = -1;

    public required Text Text { get; set; }

    /// <param name="limit">Hides the time if it is null or unlimited.</param>
    public void Show(AccessoryTimelimit? limit)
    {
        this.limit = limit;
        Object.SetActive(limit is { IsLimited: true });
    }

    public static string Write(TimeSpan left)
    {
        if (left < TimeSpan.Zero)
            left = TimeSpan.Zero;
        int hours = (int)left.TotalHours;
        return hours >= MaxHours ? TM.GetTextWithValues("{0} DAYS", hours / 24 + 1)
            : string.Create(CultureInfo.InvariantCulture, $"{hours:00}:{left.Minutes:00}:{left.Seconds:00}");
    }

    protected override void Update()
    {
        if (limit is not { IsLimited: true } || (int)limit.TimeLeft.TotalSeconds is var seconds && seconds == shown)
            return;
        shown = seconds;
        Text.Value = Write(limit.TimeLeft);
    }
}

/// <summary>Occasionally moves a highlight over an important button, with flares along its edges.</summary>
public sealed class Shine : Component
{
    const float Seconds = 0.8f, Pause = 5.2f;

    float time;

    /// <summary>Moves from the left edge to the right.</summary>
    public required Image Light { get; set; }

    /// <summary>Moves ahead of it along the upper edge.</summary>
    public Image? TopFlare { get; set; }

    /// <summary>Follows it along the lower edge.</summary>
    public Image? BottomFlare { get; set; }

    protected override void OnEnable() => time = 0;

    protected override void Update()
    {
        time = (time + Time.Delta) % (Seconds + Pause);
        Move(Light, time / Seconds, 0.5f);
        Move(TopFlare, time / Seconds * 1.3f, 1);
        Move(BottomFlare, time / Seconds * 1.3f - 0.3f, 1);
    }

    void Move(Image? light, float way, float strength)
    {
        if (light.OrNull() is not { } moved)
            return;
        moved.Color = moved.Color.WithAlpha(way is > 0 and < 1 ? strength * MathF.Sin(way * MathF.PI) : 0);
        var own = moved.Rect;
        own.AnchoredPosition = own.AnchoredPosition with { X = (Object.Rect.Width + own.Width) * Math.Clamp(way, 0, 1) - own.Width };
    }
}
