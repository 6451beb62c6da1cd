using System.Numerics;
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>
/// Who is hit by whom. The shooter's client says so, because only there everybody stands where he sees them; here it is judged whether
/// that can be. Nobody hears of hits that can't.
/// </summary>
sealed class HitArea(Room room) : Area(room)
{
    const float LargestImpulse = 5000;

    // Rounding, and a hovering camera.
    const float Tolerance = 6;

    // So often it is noted where everybody is, and so long it is remembered: players see each other where they were.
    const int TraceInterval = 100, TraceLength = 2000;

    // Messages come in bunches.
    const float Patience = 2;

    // From somebody's feet: his eyes, and what can be seen of him.
    const float Eyes = 1.7f, Knees = 0.5f, Shoulder = 0.5f;

    readonly Dictionary<int, Queue<(int Time, Vector3 Place)>> traces = [];

    /// <summary>How many hits somebody may deal with a weapon at once, as of a moment.</summary>
    readonly Dictionary<(int Actor, Weapon Weapon), (float Left, int Time)> budgets = [];

    int tracedAt;
    WorldObjectNode? ground;

    public override void Register(OperationTable operations)
    {
        operations.On<CallWorldObject>(Right.Present, Hit);
        operations.On<UpdateLineOfFire>(Right.Present, (sender, line) =>
            Room.ToOthers(sender, new LineOfFireUpdated(FindOwn(sender, line.Object).Id, line.Origin, line.Direction), Delivery.Sequenced));
    }

    public override void OnLeaving(Player player)
    {
        foreach (var budget in budgets.Keys.Where(budget => budget.Actor == player.Actor).ToArray())
            budgets.Remove(budget);
    }

    public override void OnRemoving(WorldObjectNode worldObject)
    {
        traces.Remove(worldObject.Id);
        if (worldObject == ground)
            ground = null;
    }

    public override void Update()
    {
        if (Room.Time - tracedAt < TraceInterval)
            return;
        tracedAt = Room.Time;
        foreach (var player in Room.Players)
        {
            if (World.Find(player.Roles.activeSpawnRole) is not { } figure)
                continue;
            if (!traces.TryGetValue(figure.Id, out var trace))
                traces.Add(figure.Id, trace = new());
            while (trace.TryPeek(out var oldest) && Room.Time - oldest.Time > TraceLength)
                trace.Dequeue();
            trace.Enqueue((Room.Time, Pose.Of(figure, World).Position));
        }
    }

    /// <summary>As on every client.</summary>
    public override void OnRoundStarting()
    {
        foreach (var npc in World.Objects.Where(thing => thing.Kind.RespawnInterval > 0))
            new NpcHealth(npc).Reset();
    }

    void Hit(Player sender, CallWorldObject call)
    {
        var target = Find(call.Object);
        // Only what belongs to a hit is passed on, whatever else came with it.
        var hit = new InteractionData(call.Message.Get<byte[]>((byte)PackageType.Interaction));
        // Buttons and the like don't mind what hits them.
        if (target.RunTimeData.ContainsKey("health"))
            Judge(sender, target, hit);
        else if (hit.Impulse.Length() > LargestImpulse)
            throw new Refusal($"Nothing hits so hard: {hit}");
        // To the shooter as well: what is hit suffers in the same order everywhere.
        Room.ToAll(new WorldObjectCalled(target.Id, sender.Actor, new() { { (byte)PackageType.Interaction, hit.ToByteArray() } }));
        // Those who are there reckon by themselves how it is now.
        if (target.Kind.RespawnInterval > 0 && new NpcHealth(target).Take(NpcHealth.DamageOf(hit), Room.Time)
            && target.WorldObjectType == WorldObjectType.AdvancedGhost)
            Room.Get<RoundArea>().Count(sender, GameStatCounterType.OculusKill);
    }

    void Judge(Player shooter, WorldObjectNode target, InteractionData hit)
    {
        if (Room.Get<SeatArea>().CanRunOver(shooter, target, hit))
            return;
        var weapon = Weapon.Of(hit.InteractionType) ?? throw new Refusal($"Nobody hits others so: {hit}");
        if (weapon.Item == AvatarItemType.Mutant ? !IsMutant(shooter) : !Room.Get<PickupArea>().Has(shooter, weapon.Item))
            throw new Refusal($"Has no {weapon.Item}");
        if (hit.Damage < 0 || hit.Damage > weapon.Damage * 1.01f || hit.Impulse.Length() > weapon.Impulse * 1.01f)
            throw new Refusal($"No {weapon.Item} hits so hard: {hit}");
        if (!weapon.HitsOwnTeam && Room.Get<TeamArea>().AreOnOneSide(shooter, target))
            throw new Refusal("Hits his own side");
        Spend(shooter, weapon);
        if (!CanReach(shooter, target, weapon))
            throw new Refusal($"{target} is out of reach of his {weapon.Item}");
    }

    bool IsMutant(Player player) => World.Find(player.Roles.activeSpawnRole)?.RunTimeData.GetValueOrDefault("modifiers") is DataDictionary modifiers
        && modifiers.ContainsKey($"_{AvatarModifierPackageType.Mutant}");

    void Spend(Player shooter, Weapon weapon)
    {
        var key = (shooter.Actor, weapon);
        float most = weapon.MostHits * Patience + 1;
        var (left, time) = budgets.GetValueOrDefault(key, (most, Room.Time));
        left = MathF.Min(most, left + (Room.Time - time) / 1000f / weapon.Interval * weapon.MostHits * 1.1f);
        if (left < 1)
            throw new Refusal($"No {weapon.Item} fires so quickly");
        budgets[key] = (left - 1, Room.Time);
    }

    bool CanReach(Player shooter, WorldObjectNode target, Weapon weapon)
    {
        var (from, to) = (Places(shooter.Roles.activeSpawnRole), Places(target.Id));
        // Where creatures are just now only the players see.
        if (target.WorldObjectType == WorldObjectType.AdvancedGhost)
            return from.Exists(eye => Vector3.Distance(eye, to[0]) <= weapon.Range + Tolerance + OculusGround.Of(target).Roam);
        foreach (var eye in from)
            foreach (var place in to)
                if (Vector3.Distance(eye, place) <= weapon.Range + Tolerance && (weapon.HitsBehindWalls || Sees(eye, place)))
                    return true;
        return false;
    }

    /// <summary>Where it was lately, the newest first.</summary>
    List<Vector3> Places(int id)
    {
        var places = new List<Vector3>();
        if (World.Find(id) is { } worldObject)
            places.Add(Pose.Of(worldObject, World).Position);
        if (traces.TryGetValue(id, out var trace))
            places.AddRange(trace.Where((_, i) => i % 4 == 0).Select(moment => moment.Place).Reverse());
        return places;
    }

    /// <summary>The ground is what counts; houses may have opened their doors since.</summary>
    bool Sees(Vector3 shooter, Vector3 target)
    {
        ground ??= World.Objects.FirstOrDefault(part => part.WorldObjectType == WorldObjectType.CubeModelPrototypeTerrain);
        if (ground == null || World.PrototypeOf(ground) is not { } cubes)
            return true;
        var eye = shooter + new Vector3(0, Eyes, 0);
        var aside = Vector3.Cross(Vector3.Normalize(target - shooter + new Vector3(0.001f, 0, 0)), Vector3.UnitY) * Shoulder;
        foreach (float height in (ReadOnlySpan<float>)[Eyes, Knees])
            foreach (float side in (ReadOnlySpan<float>)[0, -1, 1])
                if (IsFree(eye, target + new Vector3(0, height, 0) + side * aside))
                    return true;
        return false;

        bool IsFree(Vector3 from, Vector3 to)
        {
            const float Step = 0.5f;
            var way = to - from;
            int steps = (int)(way.Length() / Step);
            for (int i = 1; i < steps; i++)
            {
                var cell = TerrainLog.CellAt(from + way * ((float)i / steps));
                if (cubes[cell] is { IsEmpty: false, IsFull: true } && !World.Terrain.IsBroken(cell))
                    return false;
            }
            return true;
        }
    }
}
