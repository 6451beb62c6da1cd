using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Tracks which objects builders are editing, so that others can't remove them.</summary>
sealed class EditLockModule(Room room) : RoomModule(room)
{
    readonly Dictionary<Player, int> workplaces = [];

    public override void Register(OperationTable operations) =>
        operations.On<SetEditedObject>(Permission.Build, (sender, place) => workplaces[sender] = place.Object);

    public override void OnLeaving(Player player) => workplaces.Remove(player);

    /// <summary>Rejects a removal if another builder is editing the object or something inside it, and notifies both builders.</summary>
    public void CheckIsEmpty(Player remover, WorldObjectNode worldObject)
    {
        foreach (var (worker, place) in workplaces)
        {
            if (worker == remover || World.Find(place) is not { } inside || !World.SelfAndAncestors(inside).Contains(worldObject))
                continue;
            var news = new RemovalPrevented(worldObject.Id, worker.Actor, remover.Actor);
            worker.Send(news);
            remover.Send(news);
            throw new RejectedException($"{worker} is editing {worldObject}");
        }
    }
}
