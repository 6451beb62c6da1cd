namespace Pavuro.Client.UI;

/// <summary>Placed on a part of a template: gives it its style when a copy is made. What isn't named is taken from the same object.</summary>
public sealed class EffectStyleObject : Component
{
    public EffectStyle EffectStyle { get; set; } = EffectStyle.Background;

    public ShadowEffect? Shadow { get; set; }

    public OutlineEffect? Outline { get; set; }

    public VerticalGradient? Gradient { get; set; }

    protected override void OnCreate()
    {
        // The gradient first: it may not colour the others.
        Gradient = Gradient.OrNone() ?? Object.GetOrAdd<VerticalGradient>();
        Outline = Outline.OrNone() ?? Object.GetOrAdd<OutlineEffect>();
        Shadow = Shadow.OrNone() ?? Object.GetOrAdd<ShadowEffect>();
        Styles.SetStyle(this, EffectStyle);
    }
}

/// <summary>A shadow that an <see cref="EffectStyleObject"/> tells from an outline.</summary>
public sealed class ShadowEffect : DropShadow;

/// <summary>The sound with which a control answers, where it isn't the usual one.</summary>
public sealed class ControlSound : Component
{
    public SoundStyle Style { get; set; }
}
