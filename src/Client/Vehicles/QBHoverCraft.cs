/*
 * Configures a one-seat vehicle with a HoverCraftMotor, a body size and a hull that can be edited
 * if the matching child is a cube model.
 */
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A vehicle that floats over ground and water.</summary>
[Kind(WorldObjectType.HoverCraft)]
public sealed class QBHoverCraft(WorldObjectTable data, WorldObjectMap worldObjects) : QBSimpleOneSeatVehicle(data, worldObjects)
{
    const string HullPart = "HoverCraftHull";

    protected override (float Radius, float Height, Vector3 Center) Size => (1.3f, 2, new(0, 0.3f, 0));

    public override void Initialize()
    {
        // Set before the base class initializes, so that its code already finds the flag.
        InteractionFlags |= InteractionFlags.CanEdit;
        base.Initialize();
    }

    protected override EditableCubeModelWrapper? WrapHull() =>
        GetChild(HullPart) is QBCubeModelInstance hull ? MakeEditable(HullPart, hull) : null;

    protected override SimpleVehicleMotorBase NewMotor() => new HoverCraftMotor();
}
