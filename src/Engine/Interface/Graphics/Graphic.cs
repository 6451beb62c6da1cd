namespace Pavuro.Engine;

/// <summary>A visible element within its object's rectangle. Each object can have one.</summary>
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
    /// Whether it receives pointer events, or passes them to the nearest handler above, and blocks them for what is behind. Also works if
    /// it is transparent.
    /// </summary>
    public bool ReceivesPointer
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

    /// <summary>Whether it receives the pointer only where nothing behind it does.</summary>
    public bool GivesWay { get; set; }

    /// <summary>Multiplied with the color. Controls show their state with it.</summary>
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

    /// <summary>Changes the color gradually.</summary>
    public void FadeColor(Color target, float seconds) => ColorFades.Start(this, target, seconds, tint: false);

    /// <summary>Draws the graphic again, after a change that it can't detect itself.</summary>
    public void Rebuild()
    {
        stale = true;
        Repaint();
    }

    /// <summary>Changes to hidden graphics don't redraw the others.</summary>
    void Repaint()
    {
        if (running)
            Interface.Repaint(this);
    }

    /// <summary>Whether it is already registered as changed since the last frame.</summary>
    internal bool IsRepainted { get; set; }

    /// <summary>The index in the <see cref="DisplayList"/> that was drawn last.</summary>
    internal int Number { get; set; } = -1;

    /// <summary>The texture that it displays.</summary>
    internal virtual Texture? Shown => null;

    /// <summary>Whether all its edges are aligned to whole pixels. If not, only its upper left corner is.</summary>
    internal virtual bool SnapsCorners => true;

    /// <summary>Fills the empty shape, in units from the pivot.</summary>
    private protected abstract void Draw(Shape shape, float pixelsPerUnit);

    /// <summary>Whether a shape that was made for one scale can be used for another.</summary>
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
