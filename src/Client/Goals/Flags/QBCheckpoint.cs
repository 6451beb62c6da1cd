using Pavuro.Client.GameModes;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A checkpoint. It heals players who reach it, and they respawn there.</summary>
[Kind(WorldObjectType.CheckPoint)]
public sealed class QBCheckpoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBReachable(data, worldObjects)
{
    /// <summary>It can't be reached again while the player respawns here.</summary>
    public override bool IsReachable => QBGameControllerBase.LocalPlayer.CheckpointWOID != Id;

    protected override Vector3 GridSize => new(1, 2, 1);

    protected override IEnumerable<UseRequirement> CreateRequirements(SceneObject root) =>
        [new GameCoinLogic { Root = root }, new LevelBasedUseRequirement { Root = root }];

    protected override bool Reach(int instigator)
    {
        QBGameControllerBase.LocalPlayer.SetCheckpoint(Id);
        QBGameControllerBase.WOCM.GetWorldObjectClient(instigator)?.SceneObject.Get<QBEquipable>()?.Equip(AvatarItemType.Health);
        var animation = ((QBCheckpointObject)Component!).Animation;
        animation.Rewind("CheckpointReach");
        animation.Play("CheckpointReach");
        return true;
    }
}

public sealed class QBCheckpointObject : ReachableObject
{
    /// <summary>Played when a player reaches it.</summary>
    public required AnimationPlayer Animation { get; set; }
}
