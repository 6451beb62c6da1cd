using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Shows part of a larger content. It is scrolled with the wheel, by dragging and with scroll bars. Positions range from 0 to 1, where 0 is
/// the bottom or the left.
/// </summary>
public sealed class ScrollView : Component, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Units per notch of the wheel.</summary>
    const float WheelStep = 90;

    /// <summary>The rates per second at which the content follows the wheel and a flick slows down.</summary>
    const float FollowRate = 18, Friction = 5;

    Vector2 grip, speed, owed, lastPosition = new(-1);
    bool dragging;

    public required Rect Content { get; set; }

    /// <summary>The visible part. By default, the object's own rectangle.</summary>
    public Rect? Viewport { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>Whether the content can be dragged and flicked.</summary>
    public bool Draggable { get; set; } = true;

    public ScrollBar? HorizontalBar { get; set; }

    public ScrollBar? VerticalBar { get; set; }

    /// <summary>Called after the content has moved for any reason.</summary>
    public event Action<Vector2>? Changed;

    public float VerticalPosition
    {
        get => Position.Y;
        set => Position = new(Position.X, value);
    }

    public float HorizontalPosition
    {
        get => Position.X;
        set => Position = new(value, Position.Y);
    }

    /// <summary>0 on an axis on which everything is visible. Includes content that was added immediately before.</summary>
    public Vector2 Position
    {
        get
        {
            Interface.Rebuild();
            var hidden = Hidden;
            var offset = Offset;
            return new(hidden.X > 0 ? Math.Clamp(offset.X / hidden.X, 0, 1) : 0,
                hidden.Y > 0 ? Math.Clamp(1 - offset.Y / hidden.Y, 0, 1) : 0);
        }
        set
        {
            Interface.Rebuild();
            speed = owed = default;
            var hidden = Hidden;
            Offset = new(value.X * hidden.X, (1 - value.Y) * hidden.Y);
            Show();
        }
    }

    /// <summary>Whether a drag can move the content.</summary>
    internal bool CanMove => Draggable && (Horizontal && Hidden.X > 0 || Vertical && Hidden.Y > 0);

    Rect Window => Viewport.OrNull() ?? Rect;

    /// <summary>How much of the content isn't visible.</summary>
    Vector2 Hidden => Vector2.Max(Content.Size - Window.Size, default);

    /// <summary>How far the content is shifted to the left and up. At 0, its upper left corner is visible.</summary>
    Vector2 Offset
    {
        get
        {
            var place = Content.Transform.LocalPosition;
            return new(Window.Min.X - (place.X + Content.Min.X), place.Y + Content.Max.Y - Window.Max.Y);
        }
        set
        {
            var hidden = Hidden;
            var before = Offset;
            value = new(Horizontal ? Math.Clamp(value.X, 0, hidden.X) : before.X, Vertical ? Math.Clamp(value.Y, 0, hidden.Y) : before.Y);
            if (Vector2.DistanceSquared(value, before) > 1e-6f)
                Content.Transform.LocalPosition += new Vector3(before.X - value.X, value.Y - before.Y, 0);
        }
    }

    /// <summary>Scrolls just far enough to make a part of the content visible.</summary>
    public void Reveal(Rect part)
    {
        Interface.Rebuild();
        speed = owed = default;
        var window = Window;
        Vector2 low = window.ToLocal(part.ToScreen(part.Min)), high = window.ToLocal(part.ToScreen(part.Max));
        Offset += new Vector2(
            low.X < window.Min.X ? low.X - window.Min.X : MathF.Max(0, high.X - window.Max.X),
            high.Y > window.Max.Y ? window.Max.Y - high.Y : MathF.Max(0, window.Min.Y - low.Y));
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (!Draggable || e.Button != PointerButton.Left)
            return;
        dragging = true;
        speed = owed = default;
        grip = Window.ToLocal(e.Position);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!dragging)
            return;
        var point = Window.ToLocal(e.Position);
        var move = point - grip;
        grip = point;
        Offset += new Vector2(-move.X, move.Y);
        if (Time.RealDelta > 0)
            speed = Vector2.Lerp(speed, new Vector2(-move.X, move.Y) / Time.RealDelta, 0.5f);
    }

    public void OnEndDrag(PointerEvent e) => dragging = false;

    public void OnScroll(PointerEvent e)
    {
        speed = default;
        // A wheel with only one axis scrolls whichever axis can be scrolled.
        var turn = e.Wheel;
        if (!Vertical || Hidden.Y == 0)
            turn = new(turn.X == 0 ? -turn.Y : turn.X, 0);
        owed += new Vector2(turn.X, -turn.Y) * WheelStep;
    }

    protected internal override void OnEnable()
    {
        if (HorizontalBar.OrNull() is { } horizontal)
            horizontal.Changed += MoveByBar;
        if (VerticalBar.OrNull() is { } vertical)
            vertical.Changed += MoveByBar;
    }

    protected internal override void OnDisable()
    {
        dragging = false;
        speed = owed = default;
        if (HorizontalBar.OrNull() is { } horizontal)
            horizontal.Changed -= MoveByBar;
        if (VerticalBar.OrNull() is { } vertical)
            vertical.Changed -= MoveByBar;
    }

    protected internal override void LateUpdate()
    {
        float seconds = Time.RealDelta;
        if (owed != default)
        {
            var step = owed.LengthSquared() < 1 ? owed : owed * (1 - MathF.Exp(-FollowRate * seconds));
            owed -= step;
            Offset += step;
        }
        else if (!dragging && speed != default)
        {
            Offset += speed * seconds;
            speed *= MathF.Exp(-Friction * seconds);
            if (speed.LengthSquared() < 25)
                speed = default;
        }
        else if (dragging)
        {
            // Releasing the pointer after a pause isn't a flick.
            speed *= MathF.Exp(-FollowRate * seconds);
        }
        Show();
    }

    void MoveByBar(float _)
    {
        Position = new(HorizontalBar.OrNull()?.Value ?? Position.X, VerticalBar.OrNull()?.Value ?? Position.Y);
    }

    /// <summary>Keeps the content within its limits and updates the bars.</summary>
    void Show()
    {
        Offset = Offset;
        var position = Position;
        ShowOn(HorizontalBar.OrNull(), position, 0);
        ShowOn(VerticalBar.OrNull(), position, 1);
        if (lastPosition == position)
            return;
        bool first = lastPosition.X < 0;
        lastPosition = position;
        if (!first)
            Changed?.Invoke(position);
    }

    void ShowOn(ScrollBar? bar, Vector2 position, int axis)
    {
        if (bar is null)
            return;
        float size = Content.Size[axis] > 0 ? MathF.Min(1, Window.Size[axis] / Content.Size[axis]) : 1;
        if (bar.Size != size)
            bar.Size = size;
        if (bar.Value != position[axis])
            bar.SetQuietly(position[axis]);
        bar.Object.SetActive(size < 0.9999f);
    }
}
