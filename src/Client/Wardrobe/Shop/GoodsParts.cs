using System.Globalization;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.UI;

namespace Pavuro.Client.Wardrobe;

/// <summary>Tells by its colours how rare something is, and by its rays that it is something special.</summary>
public sealed class RarityBackground : Component
{
    // The template names these.

    public Image Back { get; set; } = null!;

    public Image Glow { get; set; } = null!;

    public Image Rays { get; set; } = null!;

    public static RarityStylesDef StyleOf(AccessoryData accessory) =>
        accessory is { Level: > 0, Cost: 0 } ? Styles.GetAccessoryColorsFromLevel(accessory.Level)
            : Styles.GetAccessoryColorsFromPrice(accessory.Cost);

    /// <param name="seconds">In which its colours become these.</param>
    public void Show(AccessoryData accessory, float seconds = 0)
    {
        var style = StyleOf(accessory);
        Back.FadeColor(style.BackgroundColor, seconds);
        Glow.FadeColor(style.GlowColor.WithAlpha(Glow.Color.A), seconds);
        bool isInBundle = AccessoryDataManager.Catalogue?.Bundle.Items.Exists(item => item.MetaDataId == accessory.MetaDataId) == true;
        Rays.Object.SetActive(!accessory.IsOwned && (accessory.IsFeatured || isInBundle));
    }
}

/// <summary>New, cheaper or free: the best of these is said in a corner.</summary>
public sealed class GoodsLabel : Component
{
    // The template names these.

    public Text Text { get; set; } = null!;

    public Image Back { get; set; } = null!;

    public void Show(AccessoryData accessory)
    {
        string text = accessory.IsOwned ? ""
            : accessory.IsFree ? TM._("FREE")
            : accessory.Discount > 0 ? $"-{accessory.Discount}%"
            : accessory.IsNew || accessory.TimeLimit.IsLimited ? TM._("NEW") : "";
        Text.Value = text;
        Back.Color = accessory is { Discount: > 0, IsFree: false } ? Look.Warning : Look.Confirm;
        Text.Color = accessory is { Discount: > 0, IsFree: false } ? Look.Text : Look.OnConfirm;
        Object.SetActive(text.Length > 0);
    }
}

/// <summary>What something costs, and what it would cost without a discount.</summary>
public sealed class PriceLine : Component
{
    // The template names these.

    public Text Price { get; set; } = null!;

    /// <summary>Struck out.</summary>
    public Text Before { get; set; } = null!;

    /// <summary>Its sign, and what stands before it: nothing is said of them where it costs nothing.</summary>
    public SceneObject Gold { get; set; } = null!;

    /// <inheritdoc cref="Gold"/>
    public SceneObject? Verb { get; set; }

    /// <summary>How much less it is, where there is room to say so.</summary>
    public Text? Saved { get; set; }

    public void Show(int cost, int discount)
    {
        int saved = WearPrices.Saving(cost, discount);
        bool isFree = cost == saved;
        Price.Value = isFree ? TM._("Claim") : Digits.AmountOf(cost - saved);
        Gold.SetActive(!isFree);
        Verb.OrNone()?.SetActive(!isFree);
        Before.Object.SetActive(saved > 0);
        Before.Value = Digits.AmountOf(cost);
        Saved.OrNone()?.Value = saved > 0 && !isFree ? TM.GetTextWithValues("You save {0}", Digits.AmountOf(saved)) : "";
    }
}

/// <summary>Counts down how long something is still on offer.</summary>
public sealed class TimeLeft : Component
{
    const int LongestInHours = 48;

    AccessoryTimelimit? limit;
    int shown = -1;

    /// <summary>The template names it.</summary>
    public Text Text { get; set; } = null!;

    /// <param name="limit">None is shown for what is always on offer.</param>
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
        return hours >= LongestInHours ? hours / 24 + 1 + TM._(" DAYS")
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

/// <summary>Now and then light runs over a button that is worth pressing.</summary>
public sealed class Shine : Component
{
    const float Seconds = 0.8f, Rest = 5.2f;

    float time;

    /// <summary>Moves from the left edge to the right one. The template names it.</summary>
    public Image Light { get; set; } = null!;

    protected override void OnEnable() => time = 0;

    protected override void Update()
    {
        time = (time + Time.Delta) % (Seconds + Rest);
        float way = time / Seconds;
        Light.Color = Light.Color.WithAlpha(way < 1 ? 0.5f * MathF.Sin(way * MathF.PI) : 0);
        var own = Light.Rect;
        own.AnchoredPosition = new((Object.Rect.Width + own.Width) * MathF.Min(way, 1) - own.Width, 0);
    }
}
