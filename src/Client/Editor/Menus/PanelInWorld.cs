using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>A small panel that sticks to a point of the world, and goes with the object that it belongs to.</summary>
public abstract class PanelInWorld : Component
{
    /// <summary>Pixels between the point and the panel.</summary>
    const float Distance = 16;

    /// <summary>Of the screen: up to where it stands over a thing, and down to where it stands below one that is higher.</summary>
    const float HighestShare = 0.8f, LowestShare = 0.22f;

    int? owner;
    Vector3 ownerBefore;
    int openedIn;
    bool isClosed, isPressedBeside;

    public Vector3 WorldPosition { get; private set; }

    /// <param name="owner">None for a link.</param>
    /// <param name="closed">Told when it goes, whoever has taken it away.</param>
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

    /// <summary>The pointer has turned to something else.</summary>
    protected abstract bool IsLeft { get; }

    /// <summary>Once a frame: a click beside it is over. One that began before it was there isn't meant.</summary>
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
        float top = heights.Max() + Distance, bottom = heights.Min() - Distance, highest = Screen.Height * HighestShare;
        bool isBelow = top > highest && bottom > Screen.Height * LowestShare;
        Rect.Pivot = new(0.5f, isBelow ? 1 : 0);
        float half = Width / 2 + Distance;
        Transform.Position = new(Math.Clamp(place.X, half, MathF.Max(half, Screen.Width - half)),
            isBelow ? MathF.Min(bottom, highest) : MathF.Min(top, highest), 0);
    }

    /// <summary>To the right where there is room, else to the left, or else, as it fills the screen, before it.</summary>
    void PutBeside(Vector3 place)
    {
        float[] sides = [.. FindCorners().Select(corner => corner.X).Append(place.X)];
        float right = sides.Max() + Distance, left = sides.Min() - Distance - Width, last = Screen.Width - Distance - Width;
        float half = Rect.Height * Rect.PixelsPerUnit / 2 + Distance, lowest = Screen.Height * LowestShare + half;
        Rect.Pivot = new(0, 0.5f);
        Transform.Position = new(right <= last ? right : left >= Distance ? left : MathF.Max(Distance, MathF.Min(place.X + Distance, last)),
            Math.Clamp(place.Y, lowest, MathF.Max(lowest, Screen.Height - half)), 0);
    }

    float Width => Rect.Width * Rect.PixelsPerUnit;

    IEnumerable<Vector3> FindCorners() => (FindOwner()?.GetBoundsCornersWorld(BoundsContext.Insert) ?? [])
        .Select(MainCameraManager.Instance.MainCamera.WorldToScreen).Where(corner => corner.Z > 0);
}

/// <summary>How a panel stands to its thing.</summary>
public enum PanelPlace
{
    /// <summary>Beside the point where it was opened.</summary>
    AtPoint,

    /// <summary>Or below it, where it is high up.</summary>
    Above,
    Beside,
}
