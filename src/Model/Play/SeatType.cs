/*
 * Tells a driver's seat from a passenger's in one byte, where the default value 0 means Driver.
 */
namespace Pavuro.Model;

public enum SeatType : byte
{
    Driver = 0,
    Passenger = 1,
}
