/*
 * Supplies only the look of a single crystal. QBGamePoints holds the taken state and the respawn
 * timer, and calls ShowTaken, ShowThere or ShowDisabled when that state changes.
 */
using Pavuro.Client.UI;
using Pavuro.Client.World;

namespace Pavuro.Client.Goals;

/// <summary>A crystal, which only the player who takes it gets.</summary>
[Kind(WorldObjectType.GamePoint)]
public sealed class QBGamePoint(WorldObjectTable data, WorldObjectMap worldObjects) : QBGamePoints(data, worldObjects)
{
    QBGamePointObject Crystal => (QBGamePointObject)Component!;

    protected override void ShowTaken(bool comesBack)
    {
        Crystal.RotateLocal.Rest(float.PositiveInfinity);
        // True if respawnTime is above 0: with 30 the crystal stays visible in gray, with 0 it is
        // hidden.
        if (comesBack)
            Crystal.PickupItem.GreyOut();
        else
            Crystal.PickupItem.Hide();
        Crystal.Particles.Play();
    }

    protected override void ShowThere()
    {
        // Ends the infinite rest that the other two methods begin, which no elapsed time would.
        Crystal.RotateLocal.Rest(0);
        Crystal.PickupItem.GreyIn();
    }

    protected override void ShowDisabled()
    {
        Crystal.RotateLocal.Rest(float.PositiveInfinity);
        Crystal.PickupItem.GreyOut();
    }
}

public sealed class QBGamePointObject : ReachableObject
{
    public required GreyOutObjectScript PickupItem { get; set; }

    public required ObjectParticleEmitterScript Particles { get; set; }

    public required RotateLocal RotateLocal { get; set; }
}
