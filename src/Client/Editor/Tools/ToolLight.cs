namespace Pavuro.Client.Editor;

/// <summary>A tool's button shines while it is in use, or while what it switches is on.</summary>
public sealed class ToolLight : Component
{
    const float On = 1, Off = 0.4f;

    CanvasGroup? look;

    /// <summary>Asked in each frame, with this.</summary>
    public Func<ToolLight, bool>? IsOn { get; set; }

    protected override void Update()
    {
        look = look.OrNone() ?? Object.GetOrAdd<CanvasGroup>();
        float alpha = IsOn!(this) ? On : Off;
        if (look.Alpha != alpha)
            look.Alpha = alpha;
    }
}
