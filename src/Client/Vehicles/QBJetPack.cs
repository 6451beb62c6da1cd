using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Carries its player through the air.</summary>
[Kind(WorldObjectType.JetPack)]
public sealed class QBJetPack : QBVehicleBase
{
    public QBJetPack(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        Health = RuntimeDataVariables.NewClampedFloat("health", 0.2f, writeThrough: false, 0, DefaultHealth);
        Shield = RuntimeDataVariables.NewClampedFloat("shield", 0.2f, writeThrough: false, 0, DefaultHealth);
        Modifiers = RuntimeDataVariables.New("modifiers", 1, writeThrough: false);
        JetMode = RuntimeDataVariables.New("jetMode", 1, writeThrough: false);
    }

    public QBRuntimeDataVariableClampedFloat Health { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable Modifiers { get; }

    public QBRuntimeDataVariable JetMode { get; }

    protected override SceneObject? Template => TemplatePool.JetPackTemplateLUT[(JetPackType)Data!.GetDataValue<byte>("jetPackType")].Object;

    public enum JetPackType : byte
    {
        JetPack = 0,
        JetPackDeluxe = 1,
    }
}
