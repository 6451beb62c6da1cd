namespace Pavuro.Model;

/// <summary>Where somebody sits in a vehicle.</summary>
public enum SeatType : byte
{
    Driver = 0,
    Passenger = 1,
}
