namespace Pavuro.Model;

/// <summary>What cubes can be made of, in the order of the materials' numbers.</summary>
[Event(QBEventCodes.RequestMaterials)]
public sealed record MaterialsListed([Key(93)] MaterialRecord[] Materials) : IEvent;

/// <param name="Sound">What it sounds like underfoot.</param>
/// <param name="Modifier">What touching it does to a player.</param>
/// <param name="Price">In gold, to build with it.</param>
/// <param name="Physics">Friction, bounciness, softness, static friction, toughness.</param>
public sealed record MaterialRecord([Key(51)] string Name, [Key(52)] string Description, [Key(53)] string Path, [Key(54)] int Sound,
    [Key(55)] int Modifier, [Key(57)] int Price, [Key(58)] bool IsUnlocked, [Key(111)] float[] Physics);

/// <summary>Cubes have changed.</summary>
/// <param name="Deltas">One <see cref="CubeDelta"/> behind the other.</param>
[Operation(QBOperationCodes.UpdatePrototype)]
public sealed record UpdatePrototype([Key(47)] int Prototype, [Key(49)] byte[] Deltas) : IOperation;

/// <inheritdoc cref="UpdatePrototype"/>
[Event(QBEventCodes.UpdatePrototype)]
public sealed record PrototypeUpdated([Key(47)] int Prototype, [Key(49)] byte[]? Deltas) : IEvent;

[Operation(QBOperationCodes.UpdatePrototypeScale)]
public sealed record UpdatePrototypeScale([Key(47)] int Prototype, [Key(34)] float Scale) : IOperation;

/// <summary>No cube model changes its scale, so nobody reads what else stands here.</summary>
[Event(QBEventCodes.UpdatePrototypeScale)]
public sealed record PrototypeScaleUpdated : IEvent;

/// <summary>Asks for a cube model that only this object shows.</summary>
/// <param name="Prototype">One that the client has made already; nobody asks with it.</param>
[Operation(QBOperationCodes.RequestWoUniquePrototype)]
public sealed record RequestWoUniquePrototype([Key(47)] int? Prototype, [Key(22)] int Object) : IOperation<UniquePrototypeAnswer>;

/// <summary>Only a refusal tells it.</summary>
public sealed record UniquePrototypeAnswer([Key(22)] int Object);

/// <summary>An object shows a cube model of its own now.</summary>
[Event(QBEventCodes.WoUniquePrototype)]
public sealed record PrototypeMadeUnique([Key(22)] int Object, [Key(47)] int Prototype) : IEvent;

/// <summary>Nothing shows this cube model any more.</summary>
[Event(QBEventCodes.UnregisterPrototype)]
public sealed record PrototypeUnregistered([Key(47)] int Prototype) : IEvent;

/// <summary>An explosion, or a single cube of the terrain.</summary>
/// <param name="Change">A <see cref="RuntimeEvent"/>.</param>
[Operation(QBOperationCodes.RuntimeEvent)]
public sealed record ChangeTerrain([Key(245)] byte[] Change) : IOperation;

/// <inheritdoc cref="ChangeTerrain"/>
[Event(QBEventCodes.RuntimeEvent)]
public sealed record TerrainChanged([Key(245)] byte[] Change) : IEvent;

/// <summary>The terrain becomes as it was built.</summary>
[Operation(QBOperationCodes.ResetTerrain)]
public sealed record ResetTerrain : IOperation;

/// <inheritdoc cref="ResetTerrain"/>
[Event(QBEventCodes.ResetTerrainEvent)]
public sealed record TerrainReset : IEvent;
