using Pavuro.Client.Avatar;
using Pavuro.Client.Cosmetics;
using Pavuro.Client.Session;

namespace Pavuro.Client.Wardrobe;

/// <summary>
/// The player's figure beside the shop: dragging turns it and, downwards, brings it nearer; a click on something that it wears opens its
/// page.
/// </summary>
public sealed class FigureStage : Component, IPointerDown, IDrag, IPointerClick, IScroll
{
    /// <summary>For a pixel of the canvas.</summary>
    const float DegreesPerPixel = 0.45f, ZoomPerPixel = 0.003f, ZoomPerNotch = 0.12f;

    const float Nearest = 2.2f;

    /// <summary>How often a movement that repeats itself is shown.</summary>
    const int Times = 3;

    static readonly string[] movements = ["Walk", "Jump", "Swim", "Dead"];

    int next;
    float standsAgain = float.PositiveInfinity;
    bool isPicking;

    public required WearPreviewer Previewer { get; set; }

    /// <summary>The figure as it was, from the front.</summary>
    public void Reset()
    {
        (Previewer.Turned, Previewer.Zoom) = (0, 1);
        Previewer.Move("Idle");
        standsAgain = float.PositiveInfinity;
    }

    /// <summary>Turns to where something is worn.</summary>
    public void TurnTo(AccessorySlotType slot) => Previewer.Turned = slot == AccessorySlotType.Back ? 150 : 0;

    /// <summary>It walks, or jumps, or does what comes next.</summary>
    public void ShowNextMovement()
    {
        string movement = movements[next];
        next = (next + 1) % movements.Length;
        Previewer.Move(movement);
        if (Previewer.Figure.OrNone()?.BoneAnimation.AvatarAnimation[movement] is { } state)
            standsAgain = Time.Now + state.Length / state.Speed * (state.Loops ? Times : 1);
    }

    public void OnPointerDown(PointerEvent e) => isPicking = true;

    public void OnDrag(PointerEvent e)
    {
        isPicking = false;
        float scale = Object.GetAbove<Canvas>()?.Scale ?? 1;
        Previewer.Turned -= e.Delta.X / scale * DegreesPerPixel;
        SetZoom(Previewer.Zoom - e.Delta.Y / scale * ZoomPerPixel);
    }

    public void OnScroll(PointerEvent e) => SetZoom(Previewer.Zoom + e.Wheel.Y * ZoomPerNotch);

    public void OnPointerClick(PointerEvent e)
    {
        if (isPicking && Pick(e.Position) is { } worn && AccessoryDataManager.Find(worn.Asset) is { } accessory)
            FindAbove<AccessoryShop>()?.OpenPage(accessory);
    }

    protected override void OnCreate() => Previewer.IsUrgent = true;

    protected override void Update()
    {
        if (Time.Now < standsAgain)
            return;
        standsAgain = float.PositiveInfinity;
        Previewer.Move("Idle");
    }

    void SetZoom(float zoom) => Previewer.Zoom = Math.Clamp(zoom, 1, Nearest);

    /// <summary>The nearest thing worn under a pixel of the screen.</summary>
    WornAccessory? Pick(Vector2 pixel)
    {
        if (Previewer.Eye.OrNone() is not { } eye || Previewer.Figure.OrNone()?.Accessories.OrNone() is not { } accessories)
            return null;
        var picture = Previewer.Picture.Rect;
        var ray = eye.ScreenToRay((picture.ToLocal(pixel) - picture.Min) * picture.PixelsPerUnit);
        WornAccessory? found = null;
        float nearest = float.PositiveInfinity;
        foreach (var (slot, accessory) in accessories.Attached)
        {
            if (accessory.DistanceTo(ray) is { } distance && distance < nearest)
                (found, nearest) = (accessories[slot], distance);
            // Where nothing else is, what only flies about him is meant, by those who shape him.
            else if (found is null && !accessory.IsSolid && QBGameControllerBase.GameMode == QBGameMode.CharacterEditor
                && accessory.IsNear(ray))
                found = accessories[slot];
        }
        return found;
    }
}
