/*
 * Keeps the open state of a chest on this client and shows it by switching between two meshes.
 * Reach sets isOpen, which turns IsReachable false, and adds the chest's whole amount to
 * GameCoinManager in one call. Reset closes the chest again.
 */
using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A chest of coins that each player can open once per round.</summary>
[Kind(WorldObjectType.GameCoinChest)]
public sealed class QBGameCoinChest(WorldObjectTable data, WorldObjectMap worldObjects) : QBGameCoins(data, worldObjects)
{
    bool isOpen;

    public override bool IsReachable => !isOpen;

    protected override Vector3 GridSize => new(2.6f);

    QBGameCoinChestObject Chest => (QBGameCoinChestObject)Component!;

    public override void Reset()
    {
        base.Reset();
        isOpen = false;
        Chest.ModelSelector.Show(isOpen);
    }

    protected override bool Reach(int instigator)
    {
        isOpen = true;
        Chest.ModelSelector.Show(isOpen);
        Chest.Particles.Play();
        // The amount is read from the chest's settings at the moment of opening, not stored
        // earlier.
        QBGameControllerBase.Game.GameCoinManager.GameCoinChestCollect(GetSetting<int>("gameCoinAmount"));
        TellServer(instigator);
        return true;
    }
}

public sealed class QBGameCoinChestObject : ReachableObject
{
    public required ObjectParticleEmitterScript Particles { get; set; }

    public required GameCoinChestModelSelector ModelSelector { get; set; }
}

/// <summary>Shows a chest open or closed.</summary>
public sealed class GameCoinChestModelSelector : Component
{
    public required MeshRenderer ClosedMesh { get; set; }

    public required MeshRenderer OpenMesh { get; set; }

    /// <summary>
    /// Both meshes are set from one value, so exactly one is enabled after each call, and repeating
    /// a call changes nothing.
    /// </summary>
    public void Show(bool isOpen) => (OpenMesh.Enabled, ClosedMesh.Enabled) = (isOpen, !isOpen);
}
