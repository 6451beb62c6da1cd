using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Computes the damage that vehicles take. The driver's client reports it, but a vehicle that has taken far more than possible is
/// destroyed, and its driver has to leave it.
/// </summary>
sealed class VehicleHealthModule(Room room) : RoomModule(room)
{
    /// <summary>In ms. How long a wreck remains, and how much longer if the driver's client is expected to remove it.</summary>
    const int Remains = 3000, Timeout = 3000;

    readonly Dictionary<WorldObjectNode, Hull> hulls = [];

    sealed class Hull
    {
        public float Harm { get; set; }

        /// <summary>Since when the damage is too large.</summary>
        public int? Dying { get; set; }

        /// <summary>When the vehicle was destroyed.</summary>
        public int? Dead { get; set; }
    }

    public override void OnRemoving(WorldObjectNode worldObject) => hulls.Remove(worldObject);

    public override void OnRoundStarting()
    {
        foreach (var (vehicle, hull) in hulls.ToArray())
            if (hull.Dead != null)
                Room.Remove(vehicle);
        hulls.Clear();
    }

    public override void Update()
    {
        foreach (var (vehicle, hull) in hulls)
        {
            var driver = DriverOf(vehicle);
            if (hull.Dead is { } time)
            {
                if (Room.Time - time < Remains)
                    continue;
                Room.Remove(vehicle);
                return;
            }
            // The driver's client reports the wreck itself, or may not know about the hit yet.
            if (vehicle.RunTimeData[LiveValue.IsDead] is true || driver == null)
                hull.Dying = null;
            else if (hull.Dying != null && driver.Connection.IdleMilliseconds > HealthModule.UsualIdleTime)
                hull.Dying = Room.Time;
            if (Room.Time - hull.Dying >= HealthModule.MaxDyingTime)
                Wreck(vehicle, hull, driver!);
        }
    }

    /// <summary>Applies a hit that has already been validated.</summary>
    public void Hurt(WorldObjectNode vehicle, Weapon weapon, InteractionData hit)
    {
        if (weapon.Modifier == AvatarModifierPackageType.RayHeal)
        {
            Repair(vehicle);
            return;
        }
        if (Room.Mode != QBGameMode.Play || Room.Server.SkipsCheatChecks || !Room.Get<RoundModule>().IsRunning
            || DriverOf(vehicle) is not { } driver || !Room.Get<HealthModule>().Plays(driver))
            return;
        if (!hulls.TryGetValue(vehicle, out var hull))
            hulls.Add(vehicle, hull = new());
        hull.Harm += HealthModule.HarmOf(weapon, hit);
        if (hull.Harm > HealthModule.Margin * (float)vehicle.Kind.GetRuntimeVariables()[LiveValue.Health]!)
            hull.Dying ??= Room.Time;
    }

    /// <summary>Called when the driver's client reports a wreck. It is removed soon, even with a passenger.</summary>
    public void Expect(WorldObjectNode wreck)
    {
        if (hulls.GetValueOrDefault(wreck)?.Dead == null)
            hulls[wreck] = new() { Dead = Room.Time + Timeout };
    }

    /// <summary>Removes all damage.</summary>
    public void Repair(WorldObjectNode vehicle)
    {
        if (hulls.TryGetValue(vehicle, out var hull))
            (hull.Harm, hull.Dying) = (0, null);
    }

    /// <summary>The player who moves the vehicle, even if they have left it rolling.</summary>
    Player? DriverOf(WorldObjectNode vehicle) => Room.FindPlayer(vehicle.OwnerActorNr);

    void Wreck(WorldObjectNode vehicle, Hull hull, Player driver)
    {
        Room.LogClientError(driver, $"{vehicle} wasn't destroyed by {hull.Harm} damage");
        hull.Dead = Room.Time;
        vehicle.RunTimeData[LiveValue.IsDead] = true;
        Room.Broadcast(new WorldObjectRunTimeDataUpdated(0, vehicle.Id, new() { { LiveValue.IsDead, true } }));
        Room.Get<SeatModule>().Empty(vehicle);
    }
}
