namespace Pavuro.Model;

/// <summary>The available cube materials, in order of their ids.</summary>
[Event(QBEventCodes.RequestMaterials)]
public sealed record MaterialsListed([Key(93)] MaterialRecord[] Materials) : IEvent;

/// <param name="Sound">The sound of footsteps.</param>
/// <param name="Modifier">The effect on players who touch it.</param>
/// <param name="Price">The price in gold for building with it.</param>
/// <param name="Physics">Friction, bounciness, softness, static friction, toughness.</param>
public sealed record MaterialRecord([Key(51)] string Name, [Key(52)] string Description, [Key(53)] string Path, [Key(54)] int Sound,
    [Key(55)] int Modifier, [Key(57)] int Price, [Key(58)] bool IsUnlocked, [Key(111)] float[] Physics);

/// <summary>Changes cubes.</summary>
/// <param name="Deltas">Consecutive <see cref="CubeDelta"/> records.</param>
[Operation(QBOperationCodes.UpdatePrototype)]
public sealed record UpdatePrototype([Key(47)] int Prototype, [Key(49)] byte[] Deltas) : IOperation;

/// <inheritdoc cref="UpdatePrototype"/>
[Event(QBEventCodes.UpdatePrototype)]
public sealed record PrototypeUpdated([Key(47)] int Prototype, [Key(49)] byte[]? Deltas) : IEvent;

[Operation(QBOperationCodes.UpdatePrototypeScale)]
public sealed record UpdatePrototypeScale([Key(47)] int Prototype, [Key(34)] float Scale) : IOperation;

/// <summary>Cube models never change their scale, so the other values aren't read.</summary>
[Event(QBEventCodes.UpdatePrototypeScale)]
public sealed record PrototypeScaleUpdated : IEvent;

/// <summary>Requests a separate cube model for this object.</summary>
/// <param name="Prototype">A prototype that the client has already created. Currently unused.</param>
[Operation(QBOperationCodes.RequestWoUniquePrototype)]
public sealed record RequestWoUniquePrototype([Key(47)] int? Prototype, [Key(22)] int Object) : IOperation<UniquePrototypeAnswer>;

/// <summary>Only sent with rejections.</summary>
public sealed record UniquePrototypeAnswer([Key(22)] int Object);

/// <summary>An object has its own cube model now.</summary>
[Event(QBEventCodes.WoUniquePrototype)]
public sealed record PrototypeMadeUnique([Key(22)] int Object, [Key(47)] int Prototype) : IEvent;

/// <summary>No object uses this cube model anymore.</summary>
[Event(QBEventCodes.UnregisterPrototype)]
public sealed record PrototypeUnregistered([Key(47)] int Prototype) : IEvent;

/// <summary>Changes the terrain by an explosion or a single cube.</summary>
/// <param name="Change">A <see cref="RuntimeEvent"/>.</param>
[Operation(QBOperationCodes.RuntimeEvent)]
public sealed record ChangeTerrain([Key(245)] byte[] Change) : IOperation;

/// <inheritdoc cref="ChangeTerrain"/>
[Event(QBEventCodes.RuntimeEvent)]
public sealed record TerrainChanged([Key(245)] byte[] Change) : IEvent;

/// <summary>Restores the terrain to its original state.</summary>
[Operation(QBOperationCodes.ResetTerrain)]
public sealed record ResetTerrain : IOperation;

/// <inheritdoc cref="ResetTerrain"/>
[Event(QBEventCodes.ResetTerrainEvent)]
public sealed record TerrainReset : IEvent;
