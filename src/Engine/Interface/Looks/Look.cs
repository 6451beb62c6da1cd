namespace Pavuro.Engine;

/// <summary>The interface's colours and measures; everything else is made of these.</summary>
public static class Look
{
    public static readonly Color
        Panel = Color.Hex("#1B2430").WithAlpha(0.88f),
        Inset = Color.Hex("#0E141C").WithAlpha(0.72f),
        Raised = Color.Hex("#3C506B"),
        Text = Color.White,
        FaintText = Color.Hex("#AEBBCB"),
        Accent = "#FFB224",
        OnAccent = "#2A1C00",
        Confirm = "#2FBF71",
        Warning = "#E5484D",
        TopLight = Color.White.WithAlpha(0.16f),
        Blocker = Color.Hex("#05080D").WithAlpha(0.55f);

    public const float Radius = 12, SmallRadius = 8;

    /// <summary>Distances come from this row.</summary>
    public const float Tiny = 4, Small = 8, Medium = 12, Normal = 16, Large = 24, Huge = 32;

    public const float ControlHeight = 56;

    /// <summary>Pixels by which a pressed button goes down.</summary>
    public const float ButtonSink = 2;
}
