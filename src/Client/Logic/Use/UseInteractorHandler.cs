using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Logic;

/// <summary>Tracks which objects the local player's avatar can use, and shows the use icon for the nearest one.</summary>
public sealed class UseInteractorHandler : Component, IAvatarPart
{
    readonly List<UseInteractor> useInteractors = [];
    Collider triggingCollider = null!;
    int ownerWoId = -1;
    (ShowUseOption Options, int Owner)? shown;

    public UseInteractorHandler() => Enabled = false;

    /// <summary>Objects can't be used between two rounds, or while the server decides whether the player gets a seat.</summary>
    static bool IsUseBlocked => QBAvatarLocal.IsEnteringVehicle || QBGameControllerBase.Game.IsRoundOver;

    public void Begin(QBAvatar avatar)
    {
        (ownerWoId, triggingCollider, Enabled) = (avatar.Id, Get<Collider>()!, true);
        ((QBAvatarLocal)avatar).OnUse += () => Use();
    }

    public void AddUseInteractor(UseInteractor interactor)
    {
        RemoveUseInteractor(interactor);
        useInteractors.Add(interactor);
    }

    public void RemoveUseInteractor(UseInteractor interactor)
    {
        for (int i = useInteractors.Count - 1; i >= 0; i--)
            if (useInteractors[i].OwnerId == interactor.OwnerId)
                useInteractors.RemoveAt(i);
    }

    /// <summary>Uses the nearest available object. Returns false if there is none.</summary>
    public bool Use()
    {
        if (IsUseBlocked)
            return false;
        FindNearest();
        // A copy, because using an object may move the player and change the list.
        foreach (var interactor in useInteractors.ToArray())
        {
            if (!interactor.GetInteractorCanBeUsed(ownerWoId))
                continue;
            if (interactor.IsBusy?.Invoke() == true)
                return true;
            if (!interactor.Use(ownerWoId))
                continue;
            interactor.PayUseCost();
            return true;
        }
        return false;
    }

    protected override void Update()
    {
        FindNearest();
        if (!QBGameControllerBase.LocalPlayer.IsAlive)
        {
            // The icon hides itself in this case. Resetting the state makes the next one count as a change.
            shown = (ShowUseOption.Normal, -1);
            return;
        }
        // The icon would cover the notification about missing requirements.
        Show(!IsUseBlocked && useInteractors.Count > 0 && useInteractors[0] is var nearest && nearest.GetInteractorCanBeUsed(ownerWoId)
            && nearest.ShowsIcon && !RequirementNotification.TellsOf(nearest.OwnerId)
            ? (nearest.GetGUIShowOptions(), nearest.OwnerId) : null);
    }

    protected override void OnDisable() => Show(null);

    void Show((ShowUseOption Options, int Owner)? next)
    {
        if (next == shown || QBGameControllerBase.PlayModeUI is not { } screens)
            return;
        shown = next;
        if (next is var (options, owner))
            screens.ShowEUseIcon(options, owner);
        else
            screens.HideEUseIcon();
    }

    /// <summary>Removes objects that are destroyed or out of range, and sorts the others by distance.</summary>
    void FindNearest()
    {
        if (useInteractors.Count == 0)
            return;
        var body = triggingCollider.Bounds;
        for (int i = useInteractors.Count - 1; i >= 0; i--)
            if (useInteractors[i].Range.OrNull() is not { } range || !range.Bounds.Intersects(body))
                useInteractors.RemoveAt(i);
        // Insertion sort, because there are never more than a few.
        for (int i = 1; i < useInteractors.Count; i++)
            for (int k = i; k > 0 && DistanceTo(k, body) < DistanceTo(k - 1, body); k--)
                (useInteractors[k], useInteractors[k - 1]) = (useInteractors[k - 1], useInteractors[k]);
    }

    float DistanceTo(int index, in Bounds body) => Vector3.DistanceSquared(useInteractors[index].Range!.Transform.Position, body.Center);
}
