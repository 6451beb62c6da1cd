using System.Numerics;

namespace Pavuro.Model;

/// <summary>Sits one of the player's objects down.</summary>
/// <param name="Position">Of the seat within the vehicle.</param>
[Operation(QBOperationCodes.AttachWorldObjectToSeat)]
public sealed record AttachWorldObjectToSeat([Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(141)] byte Seat,
    [Key(142)] SeatType SeatType, [Key(72)] Seating Objects) : IAnsweredOperation;

/// <summary>Somebody sits down.</summary>
[Event(QBEventCodes.AttachWorldObjectToSeat)]
public sealed record WorldObjectAttachedToSeat([Key(72)] Seating Objects, [Key(254)] int Actor, [Key(141)] byte Seat) : IEvent;

public sealed record Seating([Key(4)] int Vehicle, [Key(0)] int Passenger);

/// <summary>Asks for a copy of the vehicle that a spawner holds, to sit in it at once.</summary>
/// <param name="Position">Of the seat within the vehicle.</param>
[Operation(QBOperationCodes.SpawnVehicleWithDriver)]
public sealed record SpawnVehicleWithDriver([Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(141)] byte Seat,
    [Key(142)] SeatType SeatType, [Key(72)] VehicleSpawning Objects) : IAnsweredOperation;

/// <summary>Somebody has a copy of the vehicle, which everybody makes as with <see cref="ITreeCloned"/>, and sits in it.</summary>
/// <param name="Time">When it was taken, in ms of the server's clock.</param>
[Event(QBEventCodes.SpawnVehicleWithDriver)]
public sealed record VehicleSpawnedWithDriver([Key(72)] VehicleSpawning Objects, [Key(254)] int Actor, [Key(58)] int FirstLink,
    [Key(92)] int FirstObjectLink, [Key(35)] int Time, [Key(141)] byte Seat) : IEvent;

/// <param name="Vehicle">The copy, once there is one.</param>
public sealed record VehicleSpawning([Key(1)] int Spawner, [Key(0)] int Driver, [Key(3)] int? Vehicle = null);

/// <summary>Gets up.</summary>
[Operation(QBOperationCodes.DetachWorldObjectFromVehicle)]
public sealed record DetachWorldObjectFromVehicle([Key(22)] int Passenger) : IAnsweredOperation;

[Event(QBEventCodes.DetachWorldObjectFromVehicle)]
public sealed record WorldObjectDetachedFromVehicle([Key(22)] int Passenger) : IEvent;

/// <summary>The server takes somebody out of his seat.</summary>
/// <param name="Objects">The vehicle and the passenger.</param>
[Event(QBEventCodes.ForceDetachWorldObjectFromVehicle)]
public sealed record WorldObjectForcedFromVehicle([Key(72)] int[] Objects) : IEvent;
