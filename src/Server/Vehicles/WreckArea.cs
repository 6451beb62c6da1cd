using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>
/// Reckons what vehicles bear. Who drives one says how it fares; but what has borne far more than it can is a wreck, and throws him out.
/// </summary>
sealed class WreckArea(Room room) : Area(room)
{
    // In ms: so long a wreck lies there, and so much longer if its driver's client is to take it away.
    const int Remains = 3000, Patience = 3000;

    readonly Dictionary<WorldObjectNode, Hull> hulls = [];

    sealed class Hull
    {
        public float Harm { get; set; }

        /// <summary>Since when it has borne more than it can.</summary>
        public int? Dying { get; set; }

        /// <summary>Since when it has been a wreck.</summary>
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
            // Its driver's client says so himself, or may not know it yet.
            if (vehicle.RunTimeData[LiveValue.IsDead] is true || driver == null)
                hull.Dying = null;
            else if (hull.Dying != null && driver.Connection.Silence > HealthArea.UsualSilence)
                hull.Dying = Room.Time;
            if (Room.Time - hull.Dying >= HealthArea.LongestDying)
                Wreck(vehicle, hull, driver!);
        }
    }

    /// <summary>A vehicle is hit, and it was judged that this can be.</summary>
    public void Hurt(WorldObjectNode vehicle, Weapon weapon, InteractionData hit)
    {
        if (weapon.Modifier == AvatarModifierPackageType.RayHeal)
        {
            Repair(vehicle);
            return;
        }
        if (Room.Mode != QBGameMode.Play || Room.Server.TrustsScripts || !Room.Get<RoundArea>().IsRunning
            || DriverOf(vehicle) is not { } driver || !Room.Get<HealthArea>().Plays(driver))
            return;
        if (!hulls.TryGetValue(vehicle, out var hull))
            hulls.Add(vehicle, hull = new());
        hull.Harm += HealthArea.HarmOf(weapon, hit);
        if (hull.Harm > HealthArea.Margin * (float)vehicle.Kind.GetRuntimeVariables()[LiveValue.Health]!)
            hull.Dying ??= Room.Time;
    }

    /// <summary>Its driver's client says that it is a wreck. Soon it has to be gone, whoever sits in it.</summary>
    public void Expect(WorldObjectNode wreck)
    {
        if (hulls.GetValueOrDefault(wreck)?.Dead == null)
            hulls[wreck] = new() { Dead = Room.Time + Patience };
    }

    /// <summary>It is as good as new.</summary>
    public void Repair(WorldObjectNode vehicle)
    {
        if (hulls.TryGetValue(vehicle, out var hull))
            (hull.Harm, hull.Dying) = (0, null);
    }

    /// <summary>Who moves it, in it or after he has left it rolling.</summary>
    Player? DriverOf(WorldObjectNode vehicle) => Room.Players.FirstOrDefault(player => player.Actor == vehicle.OwnerActorNr);

    void Wreck(WorldObjectNode vehicle, Hull hull, Player driver)
    {
        Room.LogOf(driver, $"{vehicle} isn't destroyed by {hull.Harm}");
        hull.Dead = Room.Time;
        vehicle.RunTimeData[LiveValue.IsDead] = true;
        Room.ToAll(new WorldObjectRunTimeDataUpdated(0, vehicle.Id, new() { { LiveValue.IsDead, true } }));
        foreach (var passenger in vehicle.Members.ToArray())
            Room.Get<SeatArea>().Free(passenger);
    }
}
