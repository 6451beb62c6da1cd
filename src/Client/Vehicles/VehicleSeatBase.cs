namespace Pavuro.Client.Vehicles;

/// <summary>A seat of a vehicle. So far only which one it is.</summary>
public class VehicleSeatBase : Component
{
    /// <summary>Its place in the vehicle's list.</summary>
    public int SeatID { get; set; }

    public SeatType SeatType { get; set; }
}
