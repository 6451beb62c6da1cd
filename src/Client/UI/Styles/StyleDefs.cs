namespace Pavuro.Client.UI;

/// <summary>The font settings of a text style.</summary>
public sealed record TextStyleDef(Font Font, float FontSize, bool Bold = false, bool Italic = false)
{
    internal static readonly TextStyleDef Plain = new(Font.Regular, TextLook.Body.Size);

    public TextStyleDef(TextLook look) : this(Font.Regular, look.Size, look.Bold)
    {
    }

    public void Set(Text text) => (text.Font, text.Size, text.Bold, text.Italic) = (Font, FontSize, Bold, Italic);
}

/// <summary>The shadow, outline and gradient of a graphic. Effects that aren't set are disabled.</summary>
public sealed record EffectStyleDef
{
    internal static readonly EffectStyleDef None = new();

    public EdgeEffect? Shadow { get; init; }

    public EdgeEffect? Outline { get; init; }

    /// <summary>Colors that are multiplied with the graphic's, from the upper to the lower edge.</summary>
    public (Color Top, Color Bottom)? Gradient { get; init; }

    public void Set(EffectStyleObject effects)
    {
        Set(effects.Shadow, Shadow);
        Set(effects.Outline, Outline);
        if (effects.Gradient.OrNull() is not { } gradient)
            return;
        gradient.Enabled = Gradient is not null;
        if (Gradient is { } colors)
            (gradient.Top, gradient.Bottom) = colors;
    }

    static void Set(DropShadow? target, EdgeEffect? effect)
    {
        if (target.OrNull() is null)
            return;
        target!.Enabled = effect is not null;
        if (effect is not null)
            (target.Color, target.Distance, target.UsesGraphicAlpha) = (effect.Color, effect.Distance, effect.UsesGraphicAlpha);
    }

    /// <param name="UsesGraphicAlpha">Whether the effect is fainter if the graphic is transparent.</param>
    public sealed record EdgeEffect(Color Color, Vector2 Distance, bool UsesGraphicAlpha = true);
}

/// <param name="PriceRange">The price below which accessories have this rarity.</param>
/// <param name="LevelRange">The required level below which accessories have this rarity.</param>
public sealed record RarityStylesDef(AccessoryRarity Rarity, int PriceRange, int LevelRange, Color BackgroundColor, Color GlowColor);
