using System.Numerics;

namespace Pavuro.Model;

/// <summary>Moves one of the player's objects to a seat.</summary>
/// <param name="Position">The position of the seat within the vehicle.</param>
[Operation(QBOperationCodes.AttachWorldObjectToSeat)]
public sealed record AttachWorldObjectToSeat([Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(141)] byte Seat,
    [Key(142)] SeatType SeatType, [Key(72)] Seating Objects) : IAnsweredOperation;

/// <summary>A player has sat down.</summary>
[Event(QBEventCodes.AttachWorldObjectToSeat)]
public sealed record WorldObjectAttachedToSeat([Key(72)] Seating Objects, [Key(254)] int Actor, [Key(141)] byte Seat) : IEvent;

public sealed record Seating([Key(4)] int Vehicle, [Key(0)] int Passenger);

/// <summary>Requests a copy of a spawner's vehicle, with the player in the driver's seat.</summary>
/// <param name="Position">The position of the seat within the vehicle.</param>
[Operation(QBOperationCodes.SpawnVehicleWithDriver)]
public sealed record SpawnVehicleWithDriver([Key(24)] Vector3 Position, [Key(27)] Quaternion Rotation, [Key(141)] byte Seat,
    [Key(142)] SeatType SeatType, [Key(72)] VehicleSpawning Objects) : IAnsweredOperation;

/// <summary>A player sits in a new copy of a vehicle. Clients create the copy as with <see cref="ITreeCloned"/>.</summary>
/// <param name="Time">When the vehicle was taken. Server time in ms.</param>
[Event(QBEventCodes.SpawnVehicleWithDriver)]
public sealed record VehicleSpawnedWithDriver([Key(72)] VehicleSpawning Objects, [Key(254)] int Actor, [Key(58)] int FirstLink,
    [Key(92)] int FirstObjectLink, [Key(35)] int Time, [Key(141)] byte Seat) : IEvent;

/// <param name="Vehicle">The id of the copy, once it exists.</param>
public sealed record VehicleSpawning([Key(1)] int Spawner, [Key(0)] int Driver, [Key(3)] int? Vehicle = null);

/// <summary>Leaves the vehicle.</summary>
[Operation(QBOperationCodes.DetachWorldObjectFromVehicle)]
public sealed record DetachWorldObjectFromVehicle([Key(22)] int Passenger) : IAnsweredOperation;

[Event(QBEventCodes.DetachWorldObjectFromVehicle)]
public sealed record WorldObjectDetachedFromVehicle([Key(22)] int Passenger) : IEvent;

/// <summary>The server has removed a passenger from their seat.</summary>
/// <param name="Objects">The vehicle and the passenger.</param>
[Event(QBEventCodes.ForceDetachWorldObjectFromVehicle)]
public sealed record WorldObjectForcedFromVehicle([Key(72)] int[] Objects) : IEvent;
