using Pavuro.Client.World;

namespace Pavuro.Client.Avatars;

/// <summary>An avatar without a player. It shows the look of a class, and players get copies of it.</summary>
[Kind(WorldObjectType.PlayModeAvatar, AvatarOwner.Nobody)]
public sealed class QBPreviewAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : QBGroup(data, worldObjects)
{
    /// <summary>Id of the object that defines the class.</summary>
    public int SpawnRoleCreatorId { private get; set; } = -1;

    public override QBWorldObjectClient Clone(int ownerActorNumber, int cloneGroupId, CloneBookkeeping cloneBookkeeping,
        WorldObjectMap worldObjects, PrototypeMap prototypes)
    {
        var copy = base.Clone(ownerActorNumber, cloneGroupId, cloneBookkeeping, worldObjects, prototypes);
        (copy as QBAvatarLocal)?.SpawnId = SpawnRoleCreatorId;
        return copy;
    }

    public override void Select(Color color) => AddSelectionBox(color);

    public override void DeSelect() => RemoveSelectionBox();
}
