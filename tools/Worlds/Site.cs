using System.Numerics;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Worlds;

/// <summary>The world that is being built: its ground and its objects. Positions are in meters, x to the east and z to the north.</summary>
/// <param name="reach">Of its land, in cubes.</param>
sealed class Site(int reach)
{
    static readonly Vector3 fineTerrainPosition = new(-1.5f);

    readonly Dictionary<Func<CubeModelBuilder>, Prototype> models = [];

    public World World { get; } = new();

    public Land Land { get; } = new(reach);

    /// <summary>Number of visible cubes. Models count once per copy.</summary>
    public int CubeCount { get; private set; }

    /// <summary>Creates the world's terrain from the ground, after all changes to it.</summary>
    public void Finish(CubeModelBuilder terrain)
    {
        World.CreateModel(WorldObjectType.CubeModelPrototypeTerrain, World.Root.Id, Vector3.Zero, Model(terrain, Land.CubeSize));
        World.CreateModel(WorldObjectType.CubeModelTerrainFineGrained, World.Root.Id, fineTerrainPosition, World.CreatePrototype([], 1));
        CubeCount += terrain.Cells.Count;
    }

    /// <summary>Creates a model that can be placed many times.</summary>
    public Prototype Model(CubeModelBuilder cubes, float size = 1) => World.CreatePrototype(cubes.Cells, size);

    /// <summary>Like the other overload, for models without parameters: builds each only once.</summary>
    public Prototype Model(Func<CubeModelBuilder> build, float size = 1) =>
        models.TryGetValue(build, out var model) ? model : models[build] = Model(build(), size);

    /// <summary>Places a model with the bottom of its cells of height 0 at the given height.</summary>
    public WorldObjectNode Place(Prototype model, Vector3 place, float degrees = 0)
    {
        CubeCount += model.CubeCount;
        return World.CreateModel(WorldObjectType.CubeModel, World.Root.Id, place + new Vector3(0, model.Scale / 2, 0),
            model, Turned(degrees));
    }

    /// <summary>Places a model on the ground.</summary>
    public WorldObjectNode Stand(Prototype model, float x, float z, float degrees = 0, float sunk = 0) =>
        Place(model, new(x, Land.HeightAt(x, z) - sunk, z), degrees);

    public WorldObjectNode Create(WorldObjectType type, Vector3 place, DataDictionary? data = null, float degrees = 0) =>
        World.Create(type, World.Root.Id, place, Turned(degrees), data: data);

    /// <summary>Places an object that players use or link, with its foot at the given position.</summary>
    public WorldObjectNode Put(WorldObjectType type, Vector3 foot, float degrees = 0,
        params ReadOnlySpan<(string Name, object Value)> settings)
    {
        var kind = ObjectKinds.Of(type);
        return Create(type, foot + new Vector3(0, kind.Height, 0), kind.NewData(settings), degrees);
    }

    /// <summary>Places a cube model that moves by itself and is visible from everywhere.</summary>
    /// <param name="middle">Start position of the center of its cell 0.</param>
    /// <param name="settings">
    /// Settings of a movable: "Velocity", "Distance", "AngularSpeed", and "ParentID" for the object that carries it.
    /// </param>
    public WorldObjectNode Move(Prototype model, Vector3 middle, float degrees, params ReadOnlySpan<(string Name, object Value)> settings)
    {
        CubeCount += model.CubeCount;
        var mover = World.CreateWithParts(ObjectKinds.Of(BlueprintType.Movable), World.Root.Id, middle, _ => model, Turned(degrees));
        foreach (var (name, value) in settings)
            Blueprints.Settings(mover.Data)![name] = value;
        return mover;
    }

    /// <summary>Places two linked teleporters with their feet at the given positions.</summary>
    public (WorldObjectNode First, WorldObjectNode Second) Teleport(Vector3 first, Vector3 second)
    {
        var kind = ObjectKinds.Of(BlueprintType.Teleporter);
        var way = World.CreateWithParts(kind, World.Root.Id, first, part => ItemModels.Of(World, part));
        var ends = (First: World.PartOf(way, kind.Parts[0].Name), Second: World.PartOf(way, kind.Parts[1].Name));
        ends.Second.Position = second - first;
        return ends;
    }

    /// <summary>Places a text in both languages, because texts in worlds aren't translated.</summary>
    /// <param name="degrees">View direction of its readers.</param>
    public WorldObjectNode Write(string english, string german, Vector3 middle, float degrees, float size = 0.15f) =>
        Create(WorldObjectType.TextMsg, middle, new() { { "text", $"{english}\n{german}" }, { "textSize", size } }, degrees + 180);

    /// <summary>Places a vehicle spawner on the ground.</summary>
    public WorldObjectNode Vehicle(QBWorldObjectDocumentationType vehicle, float x, float z, float degrees = 0) =>
        Vehicle(vehicle, new Vector3(x, Land.HeightAt(x, z), z), degrees);

    public WorldObjectNode Vehicle(QBWorldObjectDocumentationType vehicle, Vector3 foot, float degrees)
    {
        var place = StandardItems.Of(vehicle).Build(World);
        (place.Position, place.Rotation) = (foot, Turned(degrees));
        return place;
    }

    /// <summary>Places an oculus, which hunts players who come near its territory.</summary>
    /// <param name="radius">How far it patrols to the east and to the west.</param>
    public void PlaceOculus(Vector3 foot, float speed, float radius)
    {
        var kind = ObjectKinds.Of(WorldObjectType.AdvancedGhost);
        var oculus = World.CreateWithParts(kind, World.Root.Id, foot + new Vector3(0, kind.Height, 0), part => ItemModels.Of(World, part));
        (oculus.Data!["Speed"], oculus.Data["Radius"]) = (speed, radius);
    }

    /// <summary>Places a light. Its source is only visible with a halo.</summary>
    public void Light(Vector3 place, float red, float green, float blue, float range = 10, float intensity = 1.5f, bool halo = false) =>
        Create(WorldObjectType.PointLight, place, new DataDictionary
        {
            { "color", new[] { red, green, blue } }, { "intensity", intensity }, { "range", range }, { "halo", 1 }, { "hide", !halo },
        });

    /// <summary>Places a local sound. Its speaker is hidden in the ground.</summary>
    /// <param name="sound">Without the common prefix: "Nature/pvo_amb_wind".</param>
    /// <param name="range">0 for a few steps, 1 for a stone's throw, 2 for twice as far.</param>
    public void PlaySound(string sound, Vector3 place, int range, float volume, float pitch = 1) =>
        Create(WorldObjectType.SoundEmitter, place, new DataDictionary
    {
        { "url", "AmbientAudio/" + sound }, { "range", range }, { "volume", volume }, { "pitch", pitch },
    });

    /// <summary>Places a sound that is audible everywhere.</summary>
    /// <param name="foot">Position of its speaker for builders. By default it is deep in the ground.</param>
    public void PlayMusic(string sound, float volume, Vector3? foot = null) => Create(WorldObjectType.GlobalSoundEmitter,
        foot + new Vector3(0, ObjectKinds.Of(WorldObjectType.GlobalSoundEmitter).Height, 0) ?? new(0, -20, 0), new DataDictionary
    {
        { "url", "AmbientAudio/" + sound }, { "volume", volume }, { "pitch", 1f },
    });

    /// <summary>Offers boosters for gold.</summary>
    /// <param name="boosters">Their keys, such as <see cref="GameBoosterSettingType.Speed"/>.</param>
    public void OfferBoosters(params ReadOnlySpan<string> boosters) =>
        World.SetData(World.FindOrCreate(WorldObjectType.GameOptionsDataObject),
            GameBoosterPrototypeSettingsManager.GetDefaultSettingsSubSet(boosters.ToArray()));

    internal static Quaternion Turned(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);
}
