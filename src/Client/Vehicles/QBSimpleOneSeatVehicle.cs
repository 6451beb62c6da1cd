using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>A vehicle for one, who can also shoot with it.</summary>
public abstract class QBSimpleOneSeatVehicle : QBVehicleBase
{
    protected QBSimpleOneSeatVehicle(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        Health = RuntimeDataVariables.NewClampedFloat("health", 0.2f, writeThrough: false, 0, DefaultHealth);
        Shield = RuntimeDataVariables.NewClampedFloat("shield", 0.2f, writeThrough: false, 0, DefaultHealth);
        CurrentItem = RuntimeDataVariables.New("currentItem", 0, writeThrough: true);
        IsFiring = RuntimeDataVariables.New("isFiring", 0, writeThrough: false);
        Modifiers = RuntimeDataVariables.New("modifiers", 1, writeThrough: false);
    }

    public QBRuntimeDataVariableClampedFloat Health { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    public QBRuntimeDataVariable Modifiers { get; }
}
