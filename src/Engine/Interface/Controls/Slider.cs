using System.Numerics;

namespace Pavuro.Engine;

/// <summary>Lets the player set a number by dragging. The filled part and the handle are moved by their anchors.</summary>
public sealed class Slider : Control, IDrag
{
    /// <summary>Key presses from one end to the other, unless the slider uses whole numbers.</summary>
    const int KeySteps = 20;

    [Setting] float min, max = 1, value;
    [Setting] bool wholeNumbers;
    bool isPressed;

    /// <summary>Extends from the left edge to the value.</summary>
    public Rect? Filled { get; set; }

    public Rect? Handle { get; set; }

    /// <summary>Called after every change. Copies keep it.</summary>
    public Action<Slider>? OnChange { get; set; }

    /// <summary>For listeners that are added and removed while the game runs.</summary>
    public event Action<float>? Changed;

    /// <summary>Called when the player releases the slider, or the key that moves it. Also if the slider is hidden before that.</summary>
    public event Action<float>? Released;

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Value = this.value;
            ShowValue();
        }
    }

    public float Max
    {
        get => max;
        set
        {
            max = value;
            Value = this.value;
            ShowValue();
        }
    }

    public bool WholeNumbers
    {
        get => wholeNumbers;
        set
        {
            wholeNumbers = value;
            Value = this.value;
        }
    }

    /// <summary>Always between <see cref="Min"/> and <see cref="Max"/>.</summary>
    public float Value
    {
        get => value;
        set
        {
            float before = this.value;
            SetQuietly(value);
            if (this.value == before)
                return;
            OnChange?.Invoke(this);
            Changed?.Invoke(this.value);
        }
    }

    /// <summary>The relative position of the value, from 0 (min) to 1 (max).</summary>
    public float Part
    {
        get => max > min ? (value - min) / (max - min) : 0;
        set => Value = min + (max - min) * value;
    }

    public void SetQuietly(float value)
    {
        if (float.IsNaN(value))
            value = min;
        if (wholeNumbers)
            value = MathF.Round(value);
        this.value = Math.Clamp(value, min, MathF.Max(min, max));
        ShowValue();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        isPressed |= e.Button == PointerButton.Left && IsInteractable;
        Follow(e);
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        if (e.Button == PointerButton.Left)
            LetGo();
    }

    public void OnDrag(PointerEvent e) => Follow(e);

    protected internal override void OnCreate() => ShowValue();

    protected internal override void OnDisable()
    {
        base.OnDisable();
        LetGo();
    }

    /// <summary>Moves the value one step to the left or right, for keys.</summary>
    internal void Nudge(int direction) => Value += wholeNumbers ? direction : direction * (max - min) / KeySteps;

    /// <summary>The key that moved it was released.</summary>
    internal void Release() => Released?.Invoke(value);

    void LetGo()
    {
        bool wasPressed = isPressed;
        isPressed = false;
        if (wasPressed)
            Released?.Invoke(value);
    }

    void Follow(PointerEvent e)
    {
        if (e.Button != PointerButton.Left || !IsInteractable)
            return;
        // The center of the handle moves from one end of its track to the other.
        var track = Handle.OrNull()?.ParentRect ?? Rect;
        if (track.Width > 0)
            Part = Math.Clamp((track.ToLocal(e.Position).X - track.Min.X) / track.Width, 0, 1);
    }

    void ShowValue()
    {
        float part = Part;
        Filled.OrNull()?.ReachTo(part);
        if (Handle.OrNull() is { } handle)
            (handle.AnchorMin, handle.AnchorMax) = (new(part, handle.AnchorMin.Y), new Vector2(part, handle.AnchorMax.Y));
    }
}
