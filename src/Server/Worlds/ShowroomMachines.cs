/*
 * Builds three lines of machines around the point that Build gets: four side by side, four more 16
 * m behind them, and objects with requirements 8 m in front. A Machine only holds the world and a
 * front position. Its Put methods create objects relative to that front, Link connects them, and
 * Next gives the machine beside it. The objects belong to the world, so the machine variable can
 * be reused as soon as one is finished.
 */
using System.Numerics;
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Small machines that show what linked objects can do. Each has a sign that explains how to try it.</summary>
static class ShowroomMachines
{
    /// <summary>
    /// Wide enough for the widest machine, whose wall takes up 5 m.
    /// </summary>
    const float Between = 8;
    const byte Bricks = 30;

    public static void Build(World world, Vector3 first)
    {
        var machine = new Machine(world, first);
        machine.Say("Pull it");
        var lever = machine.Put(WorldObjectType.UseLever, 0);
        machine.Link(lever, machine.Put(WorldObjectType.PointLight, 4, 3));
        machine.Link(lever, machine.Put(WorldObjectType.Fire, 4));

        machine = machine.Next(Between);
        machine.Say("Step on it, and run");
        var plate = machine.Put(WorldObjectType.PressurePlate, 0);
        var clock = machine.Put(WorldObjectType.TimeTrigger, 2, 4, ("time", 0f), ("duration", 4f));
        // The clock's signal is inverted, so the gate is on and the wall stands while the clock is
        // off. Stepping on the plate starts the clock, which opens the way for its duration of 4.
        var (closed, gate) = (machine.Put(WorldObjectType.Negate, 3, 5), machine.Put(WorldObjectType.ModelToggle, 4, 5));
        machine.Link(plate, clock);
        machine.Link(clock, closed);
        machine.Link(closed, gate);
        // An object link, unlike the links above, carries no signal to an input. It names the
        // object that the toggle acts on.
        world.AddObjectLink(gate.Id, machine.PutWall(5).Id);

        machine = machine.Next(Between);
        machine.Say("Five times");
        plate = machine.Put(WorldObjectType.PressurePlate, 0);
        // No count is set here, so the number on the sign has to match the default of the counting
        // cube. The bomb is 14 m back, away from whoever stands on the plate.
        var (counter, bomb) = (machine.Put(WorldObjectType.CountingCube, 3, 2), machine.Put(WorldObjectType.Explosives, 14));
        machine.Link(plate, counter);
        machine.Link(counter, bomb);

        machine = machine.Next(Between);
        machine.Say("Hit it");
        var button = machine.Put(WorldObjectType.ShootableButton, 2);
        // The button reaches the smoke directly but the text only through this trigger, so the two
        // needn't appear together.
        var delay = machine.Put(WorldObjectType.TimeTrigger, 4, 3);
        machine.Link(button, delay);
        machine.Link(button, machine.Put(WorldObjectType.Smoke, 6));
        machine.Link(delay, machine.Put(WorldObjectType.TextMsg, 5, 1, ("text", "Well done!"), ("textSize", 0.4f)));

        // The second row.
        machine = new Machine(world, first + new Vector3(0, 0, 16));
        machine.Say("Watch");
        var pulse = machine.Put(WorldObjectType.PulseBox, 2);
        var dice = machine.Put(WorldObjectType.RandomBox, 4);
        machine.Link(pulse, dice);
        // Three lights above each other at 1, 3 and 5 m, in red, green and blue: for i = 1 the
        // color is 0.1, 1, 0.1.
        for (int i = 0; i < 3; i++)
            machine.Link(dice, machine.Put(WorldObjectType.PointLight, 6, 1 + 2 * i,
                ("color", new[] { i == 0 ? 1f : 0.1f, i == 1 ? 1f : 0.1f, i == 2 ? 1f : 0.1f })));

        machine = machine.Next(Between);
        machine.Say("Walk through");
        var cube = machine.Put(WorldObjectType.TriggerCube, 2, 1);
        // The sound follows the state of this box, not whether someone is inside the cube at the
        // moment.
        var toggle = machine.Put(WorldObjectType.ToggleBox, 4, 3);
        machine.Link(cube, toggle);
        machine.Link(toggle, machine.Put(WorldObjectType.SoundEmitter, 6, 0, ("url", "AmbientAudio/Nature/pvo_amb_machines")));

        machine = machine.Next(Between);
        machine.Say("Fly");
        lever = machine.Put(WorldObjectType.UseLever, 0, 0, ("beginActivated", true));
        machine.Link(lever, machine.Put(WorldObjectType.WindTurbine, 4, 0));

        machine = machine.Next(Between);
        machine.Say("Both at once");
        // Both levers lead into the same object, and the light is linked to that alone, so one
        // lever isn't enough. They stand 3 m apart, on either side of the middle.
        var both = machine.Put(WorldObjectType.And, 4, 3);
        machine.Link(machine.Put(WorldObjectType.UseLever, 0, 0, -1.5f), both);
        machine.Link(machine.Put(WorldObjectType.UseLever, 0, 0, 1.5f), both);
        machine.Link(both, machine.Put(WorldObjectType.PointLight, 5, 1, ("range", 10f), ("intensity", 4f)));

        // Objects with requirements for players.
        machine = new Machine(world, first + new Vector3(Between / 2, 0, -8));
        machine.Say("For some");
        machine.Put(WorldObjectType.UseLever, 0, 0, ("gameCoinAmount", 20), ("levelAmount", 3), ("starAmount", 2), ("RequiredRank", 1));
        machine.Put(WorldObjectType.PressurePlate, 0, 0, 4, ("team", (int)QBTeam.Blue));
        machine.Put(WorldObjectType.PressurePlate, 0, 0, 8, ("team", (int)QBTeam.Red));
        machine.Put(WorldObjectType.PressurePlate, 0, 0, 12, ("gameCoinAmount", 1));
    }

    /// <summary>Places the objects of one machine, one behind the other.</summary>
    sealed class Machine(World world, Vector3 front)
    {
        /// <summary>
        /// Half a turn around the vertical axis, so that objects face visitors who come from lower
        /// z, as in the rows of the showroom.
        /// </summary>
        static readonly Quaternion facing = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

        /// <summary>
        /// Counts from this machine's front, so repeated calls add up: from x = -15 to -7, 1 and 9.
        /// </summary>
        public Machine Next(float aside) => new(world, front + new Vector3(aside, 0, 0));

        public void Say(string text) => Put(WorldObjectType.TextMsg, 3, 4, ("text", text), ("textSize", 0.25f));

        /// <param name="back">Meters behind the front.</param>
        /// <param name="up">Meters above the ground.</param>
        public WorldObjectNode Put(WorldObjectType type, float back, float up = 0,
            params ReadOnlySpan<(string Name, object Value)> settings) =>
            Put(type, back, up, 0, settings);

        /// <summary>
        /// A third number selects this overload, and a name with a value in that place selects the
        /// one above. Positive values lie toward higher x.
        /// </summary>
        public WorldObjectNode Put(WorldObjectType type, float back, float up, float aside,
            params ReadOnlySpan<(string Name, object Value)> settings)
        {
            var kind = ObjectKinds.Of(type);
            // The height of the kind is added, so that 0 means standing on the ground for every
            // kind. NewData combines the given settings with those of the kind.
            return world.Create(type, world.Root.Id, front + new Vector3(aside, up + kind.Height, back), facing,
                data: kind.NewData(settings));
        }

        public WorldObjectNode PutWall(float back)
        {
            var wall = new Dictionary<IntVector, CubeCell>();
            for (int x = -2; x <= 2; x++)
                for (int y = 0; y < 3; y++)
                    wall[new(x, y, 0)] = new(Bricks);
            // Cubes are centered on their coordinates, so half a meter up puts the lowest layer on
            // the ground. The wall is 5 m wide and 3 m high.
            return world.CreateModel(WorldObjectType.CubeModel, world.Root.Id, front + new Vector3(0, 0.5f, back),
                world.CreatePrototype(wall, 1));
        }

        public void Link(WorldObjectNode from, WorldObjectNode to) => world.AddLink(from.Id, to.Id);
    }
}
