using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// A handle on a track. The value is its position from 0 to 1, and the size its fraction of the track. On a vertical track, 0 is the lower
/// end. If it doesn't receive the pointer, it serves as a progress bar.
/// </summary>
public sealed class ScrollBar : Control, IDrag
{
    [Setting] float value, size = 0.2f;
    float grip;

    public bool Vertical { get; set; } = true;

    public Rect? Handle { get; set; }

    public event Action<float>? Changed;

    public float Value
    {
        get => value;
        set
        {
            float before = this.value;
            SetQuietly(value);
            if (this.value != before)
                Changed?.Invoke(this.value);
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float Size
    {
        get => size;
        set
        {
            size = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            ShowValue();
        }
    }

    public void SetQuietly(float value)
    {
        this.value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
        ShowValue();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.Button != PointerButton.Left || !IsInteractable)
            return;
        float start = value * (1 - size), place = PlaceOf(e);
        // A click next to the handle moves it there.
        grip = place < start || place > start + size ? size / 2 : place - start;
        Follow(e);
    }

    public void OnDrag(PointerEvent e) => Follow(e);

    protected internal override void OnCreate() => ShowValue();

    void Follow(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && IsInteractable && size < 1)
            Value = (PlaceOf(e) - grip) / (1 - size);
    }

    float PlaceOf(PointerEvent e)
    {
        var track = Handle.OrNull()?.ParentRect ?? Rect;
        int axis = Vertical ? 1 : 0;
        return track.Size[axis] > 0 ? (track.ToLocal(e.Position)[axis] - track.Min[axis]) / track.Size[axis] : 0;
    }

    void ShowValue()
    {
        if (Handle.OrNull() is not { } handle)
            return;
        float start = value * (1 - size), end = start + size;
        handle.AnchorMin = Vertical ? new(0, start) : new(start, 0);
        handle.AnchorMax = Vertical ? new Vector2(1, end) : new Vector2(end, 1);
    }
}
