using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// A part of the interface, as screens are declared with it: only names and values, all of which end up in components,
/// so that copies are complete. Invisible itself.
/// </summary>
public class Box : SceneObject
{
    public Box(string name) : base(name) => Rect.SizeDelta = default;

    /// <summary>Hangs it on its parent; it then stands free of the parent's layout.</summary>
    public Anchor Anchor
    {
        get => Rect.Anchor;
        set
        {
            Rect.Anchor = value;
            Rect.IgnoreLayout = true;
        }
    }

    /// <summary>From the anchor.</summary>
    public Vector2 Position
    {
        get => Rect.AnchoredPosition;
        set => Rect.AnchoredPosition = value;
    }

    /// <summary>Without a size it fits its content.</summary>
    public Vector2 Size
    {
        get => Rect.Size;
        set => Rect.Size = value;
    }

    public float Width
    {
        get => Rect.Width;
        set => Rect.Width = value;
    }

    public float Height
    {
        get => Rect.Height;
        set => Rect.Height = value;
    }

    /// <summary>Distances from the parent's edges where the anchor stretches it.</summary>
    public Edges Margins
    {
        get => Rect.Margins;
        set => Rect.Margins = value;
    }

    public float MinWidth
    {
        get => Rect.MinWidth;
        set => Rect.MinWidth = value;
    }

    /// <summary>More than that it doesn't ask for: long texts are broken.</summary>
    public float MaxWidth
    {
        get => Rect.MaxWidth;
        set => Rect.MaxWidth = value;
    }

    public float MinHeight
    {
        get => Rect.MinHeight;
        set => Rect.MinHeight = value;
    }

    /// <summary>Its share of the width that a row has left; in a column anything above 0 makes it as wide as the column.</summary>
    public float FlexibleWidth
    {
        get => Rect.FlexibleWidth;
        set => Rect.FlexibleWidth = value;
    }

    public float FlexibleHeight
    {
        get => Rect.FlexibleHeight;
        set => Rect.FlexibleHeight = value;
    }

    /// <summary>Of this and all below.</summary>
    public float Alpha
    {
        get => Get<CanvasGroup>()?.Alpha ?? 1;
        set => GetOrAdd<CanvasGroup>().Alpha = value;
    }

    private protected void FitContent() => Rect.FitWidth = Rect.FitHeight = true;
}
