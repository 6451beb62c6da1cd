using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Covers the screen with its object and draws the interface below it, later children in front. Lengths are in units of a screen with the
/// reference resolution, and world positions are pixels. Only the topmost canvas of a tree has this effect.
/// </summary>
public sealed class Canvas : Component
{
    static readonly List<Canvas> all = [];

    [Setting] int order;
    (int Width, int Height, int Version) fitted;
    [Setting] Vector2 referenceResolution = new(1920, 1080);

    /// <summary>In drawing order.</summary>
    internal static List<Canvas> All => all;

    /// <summary>Canvases with higher values are in front.</summary>
    public int Order
    {
        get => order;
        set
        {
            order = value;
            if (all.Remove(this))
                Insert();
        }
    }

    /// <summary>An area of this size is always completely visible. Wider or taller screens show more.</summary>
    public Vector2 ReferenceResolution
    {
        get => referenceResolution;
        set
        {
            referenceResolution = value;
            if (Object is not null)
                FitScreen();
        }
    }

    /// <summary>Whether edges are aligned to whole pixels, which makes them sharp.</summary>
    public bool PixelPerfect { get; set; } = true;

    /// <summary>Pixels per unit.</summary>
    public float Scale => MathF.Min(Screen.Width / referenceResolution.X, Screen.Height / referenceResolution.Y);

    protected internal override void OnCreate() => FitScreen();

    protected internal override void OnEnable()
    {
        Rect.canvas = this;
        Insert();
        FitScreen();
        Interface.Redraw();
    }

    protected internal override void OnDisable()
    {
        Rect.canvas = null;
        all.Remove(this);
        Interface.Redraw();
    }

    /// <summary>Adapts to the screen after its size has changed, or after the canvas was moved with a parent.</summary>
    internal void KeepScreen()
    {
        if (fitted != (Screen.Width, Screen.Height, Transform.Version))
            FitScreen();
    }

    void FitScreen()
    {
        if (Rect.ParentRect is not null || Scale <= 0)
            return;
        var screen = new Vector2(Screen.Width, Screen.Height);
        Transform.LocalScale = new(Scale, Scale, 1);
        Rect.Size = screen / Scale;
        Transform.Position = new(screen * Rect.Pivot, 0);
        Transform.Rotation = Quaternion.Identity;
        fitted = (Screen.Width, Screen.Height, Transform.Version);
    }

    void Insert()
    {
        int place = all.FindIndex(other => other.order > order);
        all.Insert(place < 0 ? all.Count : place, this);
        Interface.Redraw();
    }
}
