using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Carries its player through the air.</summary>
public sealed partial class QBJetPack : QBVehicleBase
{
    public QBJetPack(WorldObjectTable data, WorldObjectMap worldObjects)
        : base(data, TemplatePool.JetPackTemplateLUT[GetJetPackType(data)], worldObjects)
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

    static JetPackType GetJetPackType(WorldObjectTable data) =>
        (JetPackType)((DataDictionary)data[(byte)WorldObjectDataParameters.Data]!).GetDataValue<byte>("jetPackType");
}
