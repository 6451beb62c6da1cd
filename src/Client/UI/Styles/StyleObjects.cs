namespace Pavuro.Client.UI;

/// <summary>
/// Applies a style to an element when its template is copied. Effects that aren't set are taken from the same object or added to it.
/// </summary>
public sealed class EffectStyleObject : Component
{
    public EffectStyle EffectStyle { get; set; } = EffectStyle.Background;

    public ShadowEffect? Shadow { get; set; }

    public OutlineEffect? Outline { get; set; }

    public VerticalGradient? Gradient { get; set; }

    protected override void OnCreate()
    {
        // The gradient comes first, because it mustn't color the other effects.
        Gradient = Gradient.OrNull() ?? Object.GetOrAdd<VerticalGradient>();
        Outline = Outline.OrNull() ?? Object.GetOrAdd<OutlineEffect>();
        Shadow = Shadow.OrNull() ?? Object.GetOrAdd<ShadowEffect>();
        Styles.SetStyle(this, EffectStyle);
    }
}

/// <summary>A shadow that an <see cref="EffectStyleObject"/> can distinguish from an outline.</summary>
public sealed class ShadowEffect : DropShadow;

/// <summary>The sound of a control, if it isn't the default one.</summary>
public sealed class ControlSound : Component
{
    public SoundStyle Style { get; set; }
}
