namespace Pavuro.Engine;

/// <summary>Something visible within its object's rectangle; one on each object.</summary>
public abstract class Graphic : Component
{
    [Setting] Color color = Color.White;
    [Setting] bool catchesPointer;
    readonly Shape shape = new();
    Color tint = Color.White;
    float builtScale;
    int builtGeneration;
    bool stale = true;

    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            Rebuild();
        }
    }

    /// <summary>
    /// Takes pointer events, or passes them to the nearest handler above, and keeps them from what lies behind;
    /// also when it is transparent.
    /// </summary>
    public bool CatchesPointer
    {
        get => catchesPointer;
        set
        {
            if (catchesPointer == value)
                return;
            catchesPointer = value;
            Interface.Redraw();
        }
    }

    /// <summary>Catches the pointer only where nothing behind it does.</summary>
    public bool GivesWay { get; set; }

    /// <summary>Multiplies the colour; buttons show their state with it.</summary>
    internal Color Tint
    {
        get => tint;
        set
        {
            if (tint == value)
                return;
            tint = value;
            Repaint();
        }
    }

    /// <summary>Changes the colour little by little.</summary>
    public void FadeColor(Color target, float seconds) => Fades.Start(this, target, seconds, tint: false);

    /// <summary>Draws it anew, after a change that it can't see itself.</summary>
    public void Rebuild()
    {
        stale = true;
        Repaint();
    }

    /// <summary>What is hidden changes without a new picture of the rest.</summary>
    void Repaint()
    {
        if (running)
            Interface.Repaint(this);
    }

    /// <summary>It looks otherwise than on the last picture, and that knows it.</summary>
    internal bool IsRepainted { get; set; }

    /// <summary>Its number in the <see cref="DisplayList"/> that was drawn last.</summary>
    internal int Number { get; set; } = -1;

    /// <summary>The texture that its pictures come from.</summary>
    internal virtual Texture? Shown => null;

    /// <summary>Its edges keep to whole pixels; otherwise only its upper left corner does.</summary>
    internal virtual bool SnapsCorners => true;

    /// <summary>Fills the empty shape, in units from the pivot.</summary>
    private protected abstract void Draw(Shape shape, float pixelsPerUnit);

    /// <summary>Whether the shape made for one scale serves another.</summary>
    private protected virtual bool ServesScale(float made, float asked) => true;

    internal Shape GetShape(float pixelsPerUnit)
    {
        if (!stale && builtGeneration == GlyphAtlas.Shared.Generation && ServesScale(builtScale, pixelsPerUnit))
            return shape;
        (stale, builtScale, builtGeneration) = (false, pixelsPerUnit, GlyphAtlas.Shared.Generation);
        shape.Clear();
        Draw(shape, pixelsPerUnit);
        foreach (var component in Object.components)
            if (component is MeshEffect { Enabled: true } effect)
                effect.Modify(shape);
        return shape;
    }

    protected internal override void OnEnable()
    {
        Rect.graphic = this;
        if (this is IContent content)
            Rect.content = content;
        stale = true;
        Rect.Invalidate();
        Interface.Redraw();
    }

    protected internal override void OnDisable()
    {
        if (ReferenceEquals(Rect.graphic, this))
            Rect.graphic = null;
        if (ReferenceEquals(Rect.content, this))
            Rect.content = null;
        Interface.Redraw();
    }
}
