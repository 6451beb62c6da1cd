using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Base class of interface elements, used to declare screens. All properties are stored in components, so copies are complete. Invisible
/// itself.
/// </summary>
public class Box : SceneObject
{
    public Box(string name) : base(name) => Rect.SizeDelta = default;

    /// <summary>Attaches it to its parent, and excludes it from the parent's layout.</summary>
    public Anchor Anchor
    {
        get => Rect.Anchor;
        set
        {
            Rect.Anchor = value;
            Rect.IgnoreLayout = true;
        }
    }

    /// <summary>Relative to the anchor.</summary>
    public Vector2 Position
    {
        get => Rect.AnchoredPosition;
        set => Rect.AnchoredPosition = value;
    }

    /// <summary>Without a size, it fits its content.</summary>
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

    /// <summary>Distances from the parent's edges, if the anchor stretches it.</summary>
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

    /// <summary>The maximum preferred width. Longer texts are wrapped.</summary>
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

    /// <summary>Its share of a row's remaining width. In a column, any value above 0 makes it as wide as the column.</summary>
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

    /// <summary>The opacity of this element and its descendants.</summary>
    public float Alpha
    {
        get => Get<CanvasGroup>()?.Alpha ?? 1;
        set => GetOrAdd<CanvasGroup>().Alpha = value;
    }

    private protected void FitContent() => Rect.FitWidth = Rect.FitHeight = true;
}
