using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A small panel at a position in the world. It closes when its object is removed.</summary>
public abstract class WorldSpacePanel : Component
{
    /// <summary>Distance between the position and the panel, in pixels.</summary>
    const float Distance = 16;

    /// <summary>
    /// Fractions of the screen height: the maximum position above an object, and the minimum position below it if the object is too high.
    /// </summary>
    const float MaxHeightShare = 0.8f, MinHeightShare = 0.22f;

    int? owner;
    Vector3 ownerBefore;
    int openedIn;
    bool isClosed, isPressedBeside;

    public Vector3 WorldPosition { get; private set; }

    /// <param name="owner">Null for a link.</param>
    /// <param name="closed">Called when the panel is closed for any reason.</param>
    internal void Open(IUIStack stack, int? owner, Vector3 worldPosition, Action? closed = null)
    {
        (this.owner, WorldPosition, openedIn) = (owner, worldPosition, Time.Frame);
        ownerBefore = FindOwner()?.WorldPivot ?? default;
        stack.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        stack.Push(Object, UIPushOption.None, () =>
        {
            isClosed = true;
            closed?.Invoke();
        }, UIGroupFlags.SceneObjectUI);
        Put();
    }

    /// <summary>Whether the player has clicked elsewhere or canceled.</summary>
    protected abstract bool IsLeft { get; }

    /// <summary>
    /// Call this once a frame. Returns true at the end of a click outside the panel, if the click started after the panel was opened.
    /// </summary>
    protected bool EndsClickBeside()
    {
        if (QBInputWrapper.GetBooleanControlDown(PavuroControls.PointerSelect) && Time.Frame > openedIn)
            isPressedBeside = !Interface.IsPointerOver;
        return isPressedBeside && QBInputWrapper.GetBooleanControlUp(PavuroControls.PointerSelect);
    }

    protected override void LateUpdate()
    {
        if (isClosed)
            return;
        if (owner is { } id && !QBGameControllerBase.WOCM.Contains(id) || IsLeft)
            FindAbove<IUIStack>()?.Close(Object);
        else
            Put();
    }

    protected virtual PanelPlace Place => PanelPlace.AtPoint;

    QBWorldObjectClient? FindOwner() => owner is { } id ? QBGameControllerBase.WOCM.GetWorldObjectClient(id) : null;

    void Put()
    {
        if (FindOwner() is { } wo)
        {
            WorldPosition += wo.WorldPivot - ownerBefore;
            ownerBefore = wo.WorldPivot;
        }
        var place = MainCameraManager.Instance.MainCamera.WorldToScreen(WorldPosition);
        Object.Get<CanvasGroup>()?.Alpha = place.Z > 0 ? 1 : 0;
        switch (Place)
        {
            case PanelPlace.Above:
                PutAbove(place);
                break;
            case PanelPlace.Beside:
                PutBeside(place);
                break;
            default:
                PutAt(place);
                break;
        }
    }

    void PutAt(Vector3 place)
    {
        bool isLeft = place.X > Screen.Width * 0.7f;
        Rect.Pivot = new(isLeft ? 1 : 0, place.Y > Screen.Height * 0.45f ? 1 : 0);
        Transform.Position = new(place.X + (isLeft ? -Distance : Distance), place.Y, 0);
    }

    void PutAbove(Vector3 place)
    {
        float[] heights = [.. FindCorners().Select(corner => corner.Y).Append(place.Y)];
        float top = heights.Max() + Distance, bottom = heights.Min() - Distance, highest = Screen.Height * MaxHeightShare;
        bool isBelow = top > highest && bottom > Screen.Height * MinHeightShare;
        Rect.Pivot = new(0.5f, isBelow ? 1 : 0);
        float half = Width / 2 + Distance;
        Transform.Position = new(Math.Clamp(place.X, half, MathF.Max(half, Screen.Width - half)),
            isBelow ? MathF.Min(bottom, highest) : MathF.Min(top, highest), 0);
    }

    /// <summary>
    /// Right of the object if there is enough space, else left of it. If the object fills the screen, the panel is in front of it.
    /// </summary>
    void PutBeside(Vector3 place)
    {
        float[] sides = [.. FindCorners().Select(corner => corner.X).Append(place.X)];
        float right = sides.Max() + Distance, left = sides.Min() - Distance - Width, last = Screen.Width - Distance - Width;
        float half = Rect.Height * Rect.PixelsPerUnit / 2 + Distance, lowest = Screen.Height * MinHeightShare + half;
        Rect.Pivot = new(0, 0.5f);
        Transform.Position = new(right <= last ? right : left >= Distance ? left : MathF.Max(Distance, MathF.Min(place.X + Distance, last)),
            Math.Clamp(place.Y, lowest, MathF.Max(lowest, Screen.Height - half)), 0);
    }

    float Width => Rect.Width * Rect.PixelsPerUnit;

    IEnumerable<Vector3> FindCorners() => (FindOwner()?.GetBoundsCornersWorld(BoundsContext.Insert) ?? [])
        .Select(MainCameraManager.Instance.MainCamera.WorldToScreen).Where(corner => corner.Z > 0);
}

/// <summary>The position of a panel relative to its object.</summary>
public enum PanelPlace
{
    /// <summary>Next to the position where it was opened.</summary>
    AtPoint,

    /// <summary>Above the object, or below it if the object is too high on the screen.</summary>
    Above,
    Beside,
}
