using Pavuro.Client.Session;

namespace Pavuro.Client.Vehicles;

/// <summary>What players sit in.</summary>
public sealed class VehiclesArea : GameArea;
