using Pavuro.Client.Accessories;
using Pavuro.Client.Avatars;
using Pavuro.Client.Session;

namespace Pavuro.Client.AvatarEditor;

/// <summary>
/// A preview of the player's avatar beside the shop. Dragging rotates it and, vertically, zooms. Clicking an accessory on it opens its
/// page.
/// </summary>
public sealed class AvatarPreviewPanel : Component, IPointerDown, IDrag, IPointerClick, IScroll
{
    /// <summary>Per pixel of the canvas.</summary>
    const float DegreesPerPixel = 0.45f, ZoomPerPixel = 0.003f, ZoomPerNotch = 0.12f;

    const float MaxZoom = 2.2f;

    /// <summary>The number of repetitions of a looping animation.</summary>
    const int Repetitions = 3;

    static readonly string[] movements = ["Walk", "Jump", "Swim", "Dead"];

    int next;
    float standsAgain = float.PositiveInfinity;
    bool isPicking;

    public required OutfitPreviewer Previewer { get; set; }

    /// <summary>Resets the rotation, zoom and animation.</summary>
    public void Reset()
    {
        (Previewer.Turned, Previewer.Zoom) = (0, 1);
        Previewer.Move("Idle");
        standsAgain = float.PositiveInfinity;
    }

    /// <summary>Rotates the avatar so that the slot is visible.</summary>
    public void TurnTo(AccessorySlotType slot) => Previewer.Turned = slot == AccessorySlotType.Back ? 150 : 0;

    /// <summary>Plays the next animation in the list.</summary>
    public void ShowNextMovement()
    {
        string movement = movements[next];
        next = (next + 1) % movements.Length;
        Previewer.Move(movement);
        if (Previewer.Body.OrNull()?.BoneAnimation.AvatarAnimation[movement] is { } state)
            standsAgain = Time.Now + state.Length / state.Speed * (state.Loops ? Repetitions : 1);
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

    void SetZoom(float zoom) => Previewer.Zoom = Math.Clamp(zoom, 1, MaxZoom);

    /// <summary>Returns the closest accessory at a screen position.</summary>
    WornAccessory? Pick(Vector2 pixel)
    {
        if (Previewer.Eye.OrNull() is not { } eye || Previewer.Body.OrNull()?.Accessories.OrNull() is not { } accessories)
            return null;
        var picture = Previewer.Picture.Rect;
        var ray = eye.ScreenToRay((picture.ToLocal(pixel) - picture.Min) * picture.PixelsPerUnit);
        WornAccessory? found = null;
        float nearest = float.PositiveInfinity;
        foreach (var (slot, accessory) in accessories.Attached)
        {
            if (accessory.DistanceTo(ray) is { } distance && distance < nearest)
                (found, nearest) = (accessories[slot], distance);
            // In the avatar editor, particle effects are also selectable if there is nothing else at that position.
            else if (found is null && !accessory.IsSolid && QBGameControllerBase.GameMode == QBGameMode.CharacterEditor
                && accessory.IsNear(ray))
                found = accessories[slot];
        }
        return found;
    }
}
