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
        Place();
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
            Place();
    }

    /// <summary>It stands over its thing, or below it, instead of beside its point.</summary>
    protected virtual bool IsAbove => false;

    /// <summary>Null to go by the room that there is.</summary>
    protected virtual bool? HangsToTheLeft => null;

    QBWorldObjectClient? FindOwner() => owner is { } id ? QBGameControllerBase.WOCM.GetWorldObjectClient(id) : null;

    void Place()
    {
        if (FindOwner() is { } wo)
        {
            WorldPosition += wo.WorldPivot - ownerBefore;
            ownerBefore = wo.WorldPivot;
        }
        var place = MainCameraManager.Instance.MainCamera.WorldToScreen(WorldPosition);
        Object.Get<CanvasGroup>()?.Alpha = place.Z > 0 ? 1 : 0;
        if (IsAbove)
        {
            PlaceAround(place);
            return;
        }
        float room = Rect.Width * Rect.PixelsPerUnit + Distance;
        bool isLeft = HangsToTheLeft is { } wanted && (wanted ? place.X > room : place.X < Screen.Width - room)
            ? wanted
            : place.X > Screen.Width * 0.7f;
        Rect.Pivot = new(isLeft ? 1 : 0, place.Y > Screen.Height * 0.45f ? 1 : 0);
        float side = Rect.Pivot.X > 0 ? -Distance : Distance;
        Transform.Position = new(place.X + side, place.Y, 0);
    }

    void PlaceAround(Vector3 place)
    {
        var heights = (FindOwner()?.GetBoundsCornersWorld(BoundsContext.Insert) ?? [])
            .Select(MainCameraManager.Instance.MainCamera.WorldToScreen).Where(corner => corner.Z > 0).Select(corner => corner.Y)
            .Append(place.Y).ToArray();
        float top = heights.Max() + Distance, bottom = heights.Min() - Distance, highest = Screen.Height * HighestShare;
        bool isBelow = top > highest && bottom > Screen.Height * LowestShare;
        Rect.Pivot = new(0.5f, isBelow ? 1 : 0);
        float half = Rect.Width * Rect.PixelsPerUnit / 2 + Distance;
        Transform.Position = new(Math.Clamp(place.X, half, MathF.Max(half, Screen.Width - half)),
            isBelow ? MathF.Min(bottom, highest) : MathF.Min(top, highest), 0);
    }
}
