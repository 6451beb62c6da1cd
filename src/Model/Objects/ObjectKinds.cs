namespace Pavuro.Model;

/// <summary>The entries of all kinds of world objects.</summary>
public static class ObjectKinds
{
    static readonly Dictionary<(WorldObjectType, BlueprintType), ObjectKind> kinds = ((ObjectKind[])
    [
        .. LogicKinds.All, .. EffectKinds.All, .. MoverKinds.All, .. ItemKinds.All, .. GameModeKinds.All, .. VehicleKinds.All, .. SurroundingKinds.All,
        .. FigureKinds.All, .. BuildingKinds.All, .. FormerKinds.All,
    ]).ToDictionary(kind => (kind.Type, kind.Blueprint));

    /// <summary>Asked for with every object: those that only their type decides stand by its number.</summary>
    static readonly ObjectKind[] byType = [.. Enumerable.Range(0, (int)Enum.GetValues<WorldObjectType>().Max() + 1)
        .Select(type => kinds.GetValueOrDefault(((WorldObjectType)type, BlueprintType.None)) ?? new((WorldObjectType)type))];

    public static IReadOnlyCollection<ObjectKind> All => kinds.Values;

    /// <summary>A number that nobody knows yet leads to a kind without any peculiarity.</summary>
    public static ObjectKind Of(WorldObjectType type, BlueprintType blueprint = BlueprintType.None) =>
        blueprint == BlueprintType.None && (uint)type < (uint)byType.Length ? byType[(int)type] : kinds.GetValueOrDefault((type, blueprint)) ?? new(type, blueprint);

    /// <inheritdoc cref="Of(WorldObjectType, BlueprintType)"/>
    public static ObjectKind Of(BlueprintType blueprint) => Of(WorldObjectType.Blueprint, blueprint);
}
