/*
 * Merges two sources of help text into one lookup: the table written here and the descriptions
 * that entries of ItemKinds.All carry. Both are keyed by the documentation value that an
 * ObjectKind holds in Documentation, so Of(kind.Documentation) leads from a kind to its text. The
 * merge happens once, when the class is initialized, and nothing here changes the dictionaries
 * afterwards. A new object therefore needs an entry in the table, while a new item brings its text
 * along in its own kind.
 */
using static Pavuro.Model.QBWorldObjectDocumentationType;

namespace Pavuro.Model;

/// <summary>Descriptions of objects for builders. Descriptions of items are in <see cref="ItemKinds"/>.</summary>
public static class ObjectDescriptions
{
    /// <summary>
    /// Find an entry by its key, because the name that players read can differ: TimeTrigger is
    /// shown as "Delay Cube" and ModelToggle as "Cube Model Hider". Some texts mention other
    /// objects by that shown name, as the one for Lever does with the Cube Model Hider, so a new
    /// name has to be carried over to them. The initializer assigns through the indexer: if a key
    /// is written twice, the later entry replaces the earlier one without an error. The spawn
    /// points leave out the third argument and get the default Inspiration.
    /// </summary>
    static readonly Dictionary<QBWorldObjectDocumentationType, ItemDescription> things = new()
    {
        [Star] = new("Game Objective: Star", "The first player or team to collect all stars wins the round.",
            "Hide them, guard them, or put them out of reach."),
        [Coin] = new("Coin", "Players collect coins and spend them during the round.",
            "Levers, teleporters, weapons and vehicles can have a price."),
        [CoinChest] = new("Coin Chest", "Holds a whole lot of coins.", "A reward for whoever finds the hidden cave."),
        [Oculus] = new("Oculus", "A flying eye that guards its place and attacks whoever comes near.",
            "Edit its body, its speed and how far it sees."),
        [Teleporter] = new("Teleporter", "Step into one end and come out at the other.",
            "Link far islands, or build a maze that nobody can map."),
        [Hovercraft] = new("Hovercraft", "Glides over land and water. The driver can fire a weapon.",
            "Edit the hull and make it your own."),
        [HamsterBall] = new("Hamster Ball", "Rolls faster than anybody can run.", "Build ramps, loops and valleys for it."),
        [FireSentryTower] = new("Fire Sentry Tower", "A tower that sets fire to everybody it sees.",
            "Let players sneak from cover to cover."),
        [MovingPlatform] = new("Platform", "Moves between two points and carries players along.",
            "Drag its end points, and set its speed."),
        [HorizontalRotator] = new("Horizontal Rotator", "Turns a cube model like a merry-go-round.",
            "Edit the model and see how long players can stay on it."),
        [VerticalRotator] = new("Vertical Rotator", "Turns a cube model like a wheel.", "Build a mill, a clock or a giant saw."),
        [BigJetpack] = new("Dragonfly Jetpack", "Flies far before it gets too hot.", "Give players a whole sky to explore."),
        [Ghost] = new("Ghost", "An unkillable ghost which damages players on touch.", "All you can do is run."),
        [FrostSentryTower] =
            new("Frost Sentry Tower", "A tower that freezes everybody it sees.", "Frozen players are slow. Put something else beside it…"),
        [SmallJetpack] = new("Firefly Jetpack", "Flies a short way, then it has to cool down.", "Just enough for the next roof."),
        [PointLight] = new("Light Cube", "A lamp in any color. It can be switched by logic.",
            "Light shows players the way, and darkness scares them."),
        [SpawnPointBlue] = new("Blue Team Spawn Point", "Spawn point for the blue team. Place several to randomize spawn location."),
        [SpawnPointRed] = new("Red Team Spawn Point", "Spawn point for the red team. Place several to randomize spawn location."),
        [SpawnPointGreen] = new("Green Team Spawn Point", "Spawn point for the green team. Place several to randomize spawn location."),
        [SpawnPointYellow] = new("Yellow Team Spawn Point", "Spawn point for the yellow team. Place several to randomize spawn location."),
        [Flag] = new("Game Objective: Flag", "The first player who reaches the flag wins the round.", "Put it at the end of a parkour course."),
        [Explosives] = new("Explosive", "Blows up as soon as it gets a signal.", "Link it to a lever and stand back."),
        [Fire] = new("Fire", "Burns anybody who touches it. Can be switched by logic.", "For camps, torches and dragons' caves."),
        [Smoke] = new("Smoke", "Smoke or steam in any color, as high as you like.", "No chimney should be without it."),
        [Text] = new("Text", "Writes what you want to say into the world.", "Explain your game, or tell its story."),
        [Skybox] = new("Skybox Cube", "Sets the color of the sky, the height of the sun and the fog.",
            "Morning on a meadow or a night on another planet."),
        [WaterPlane] = new("Water Cube", "Adjust the level and color of your game's water.",
            "WARNING: Pavurians cannot breathe under water!"),
        [SoundEmitter] = new("Speaker", "Plays a sound that is heard nearby.", "Birds in the woods, engines in the factory."),
        [GlobalSoundEmitter] =
            new("Global Speaker", "Plays music or a sound that is heard everywhere.", "The right music makes a game twice as good."),
        [Checkpoint] = new("Checkpoint", "Players who have reached it come back here.", "Place one after every hard jump."),
        [OculusKillWinCondition] = new("Game Objective: Eliminate the Oculus", "The first player or team to defeat enough Oculi wins the round.",
            "Place some Oculi, and weapons that are good enough."),
        [WindTurbine] = new("Wind Turbine", "Blows players away. It can be switched by logic.", "Turn it upwards and let them fly."),
        [RoundCube] = new("Round Time", "Sets how long a round lasts.", "When the time is up, the best player wins."),
        [PlayerKillWinCondition] = new("Game Objective: Death match", "The first player or team to defeat enough players wins the round.",
            "Add weapons and a place to fight."),
        [CameraSettings] = new("Camera Cube", "Sets how far behind the players the camera stands.",
            "Near for small rooms, far for great views."),
        [TimeTrigger] = new("Delay Cube", "Passes a signal on after a while, and holds it for as long as you set.",
            "For doors that close by themselves."),
        [ToggleBox] = new("Toggle Cube", "Switches between on and off each time it gets a signal.", "Turns a pressure plate into a switch."),
        [Negate] = new("Negate Cube", "Is on while its input is off, and off while it is on.",
            "For lamps that go out when somebody comes."),
        [And] = new("And Cube", "Is on only while all its inputs are on.", "Let two players pull two levers at the same time."),
        [PressurePlate] = new("Pressure Plate", "Gives a signal as long as a player stands on it.", "Link it to a door, a trap or a lamp."),
        [ModelToggle] = new("Cube Model Hider", "Shows and hides the cube models that you link it to.",
            "Link it to a door, and to it a lever that is on at the start: whoever pulls that opens the door."),
        [PulseBox] = new("Pulse Cube", "Switches itself on and off, again and again.",
            "For blinking lamps and platforms that come and go."),
        [RandomBox] = new("Random Cube", "Passes each signal on to only one of the things linked to it.", "Nobody knows which door will open."),
        [CountingCube] = new("Counting Cube", "Counts signals, and switches on once there are enough.",
            "Five buttons to find before the gate opens?"),
        [ShootableButton] = new("Target Cube", "Gives a signal for a while when it is shot.", "Hide it high up in a wall."),
        [Lever] = new("Lever", "Players pull it to switch something on or off.", "Link it to a Cube Model Hider to open a door."),
        [CollectTheItem] = new("Collect And Drop", "An object that players carry to a target.", "Edit the thing: a crown, a cake, a key?"),
        [TimeAttackFlag] = new("Game Objective: Time Attack Flag", "Players reach it as fast as they can, as often as they like.",
            "Build a race track and see who is on top of the list."),
        [TriggerCube] = new("Trigger Cube", "Gives a signal as long as a player is inside. Players can't see it.", "For surprises."),
        [TeamEditor] = new("Team Editor", "Gives the teams names of their own.",
            "Knights against dragons sounds better than red against blue."),
        [GamePoint] = new("Crystal", "Players collect it for their progress in your game.", "Crystals lead players where you want them."),
        [GamePointChest] = new("Crystal Vein", "Holds several crystals at once.", "Deep in the mountain, where else."),
        [GravityCube] = new("Gravity Cube", "Sets how heavy everything is: how far players jump, and how fast they fall.",
            "Make a moon where everybody leaps across craters."),
        [ModelGun] = new("Model Gun", "Builds with cubes that are gone after the round, and takes no others away.",
            "For games in which players may build, but not break."),
        [AvatarClass] = new("Class", "Allows players to spawn as a class, with a different look and skills than their ordinary avatar.",
            "Customize different Classes with skills, accessories and avatars to better control the look and feel of your game!"),
    };

    /// <summary>
    /// Must stay below the table above, because static fields are initialized in the order in which
    /// they are written. If it came first, the table would still be null and Concat would throw.
    /// Items with a null description are filtered out, which is what makes the ! in the projection
    /// valid. Unlike the indexer above, this constructor throws on a duplicate key, so an item must
    /// not reuse a key of the table or of another described item. Such an exception surfaces as a
    /// TypeInitializationException, and then no description at all can be read.
    /// </summary>
    static readonly Dictionary<QBWorldObjectDocumentationType, ItemDescription> all =
        new(things.Concat(ItemKinds.All.Where(item => item.Description is not null)
            .Select(item => KeyValuePair.Create(item.Documentation, item.Description!))));

    /// <summary>
    /// Gives out the merged dictionary itself under a read-only interface, not a copy, so reading
    /// it repeatedly costs nothing. Its indexer throws a KeyNotFoundException for an object without
    /// a description; use Of or TryGetValue where the key may be missing. Don't rely on the order
    /// when listing the entries, since Dictionary guarantees none.
    /// </summary>
    public static IReadOnlyDictionary<QBWorldObjectDocumentationType, ItemDescription> All => all;

    /// <summary>Null for objects without a description.</summary>
    public static ItemDescription? Of(QBWorldObjectDocumentationType type) => all.GetValueOrDefault(type);
}

/// <summary>In English. Translate it before showing it.</summary>
/// <param name="Explanation">The object's function.</param>
/// <param name="Inspiration">An idea for using it.</param>
public sealed record ItemDescription(string Name, string Explanation, string Inspiration = "")
{
    /// <summary>
    /// Joined anew on each read and not stored, so a copy made with a "with" expression and another
    /// Explanation gets a matching Text. Having no field of its own, it also plays no part in the
    /// equality of two records. The two line breaks leave one blank line between the parts: for
    /// CoinChest, "Holds a whole lot of coins." comes first, then the blank line, then "A reward
    /// for whoever finds the hidden cave." The Name is not included, so a caller that wants a
    /// heading has to show it separately.
    /// </summary>
    public string Text => Explanation + "\n\n" + Inspiration;
}
