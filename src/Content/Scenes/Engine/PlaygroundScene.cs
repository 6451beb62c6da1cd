/*
 * Builds a test course of cube models and puts a controllable avatar in it. Playground.Start
 * registers materials, shows the land, stairs and movers in an offline world, and then adds a
 * PlaygroundWalker that gets the water and the Movers table as its surroundings. Models pass
 * through Show, which numbers and places them; moving ones go on through Move, which files their
 * mover under the model's id. From then on Update handles the cursor and the station keys, and
 * LateUpdate runs the camera. Heights on slopes are counted in quarters of a cube.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.World;
using Pavuro.Cubes;
using Pavuro.Foundation;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>
/// Everything that avatars can walk on, climb, slide, bounce and swim in, ride or be pushed by. WASD and space move, the mouse turns, and
/// the number keys go from one kind of object to the next.
/// </summary>
static class PlaygroundScene
{
    internal static IEnumerable<SceneObject> Build()
    {
        yield return Daylight.Create();
        yield return CameraTemplates.MainCamera();
        yield return new SceneObject("Keys") { Components = { new PlayKeys() } };
        // Playground reads the cube material from the MaterialLoader on this same object in its
        // Start, so the two belong together.
        yield return new SceneObject("Playground")
        {
            Components = { new MaterialLoader { LowResMaterials = Assets.Texture("atlas/materials-128") }, new Playground() },
        };
    }

    sealed class Playground : Component
    {
        /// <summary>
        /// These ids are also positions in the material list that Start fills with 60 entries, so a
        /// new one has to be below 60.
        /// </summary>
        const byte Grass = 11, LightGrass = 10, Rock = 21, Ice = 25, Bouncy = 27, Brick = 30, Wood = 31, Cobble = 32, Metal = 41, Sand = 3;
        const int Size = 48, WaterDepth = 4;

        /// <summary>
        /// Entry i belongs to key i + 1. Places are 0.1 above what they stand on: the ground's
        /// surface is at 0, and the fourth station is on the landing of the ice slide, which is 4
        /// high.
        /// </summary>
        static readonly (Vector3 Place, float Yaw)[] stations =
        [
            (new(0, 0.1f, -6), 0), (new(-30, 0.1f, 4), 0), (new(-6, 0.1f, 4), 0), (new(-36, 4.1f, -8), 180), (new(20, 0.1f, -12), 180),
            (new(36, 0.1f, -14), 180), (new(10, 0.1f, 6), 0), (new(22, 0.1f, 6), 0), (new(36, 0.1f, 6), 0),
        ];

        readonly Movers movers = new();
        OfflineCubeWorld world = null!;
        PlaygroundWalker walker = null!;
        /// <summary>
        /// Counts the models shown; raised before use, so the first id is 1.
        /// </summary>
        int models;

        protected override void Start()
        {
            var repository = new QBMaterialRepository();
            // Adds materials in the order of their ids, so that i can be compared with the
            // constants; ids other than Ice and Bouncy share one set of values.
            for (int i = 0; i < 60; i++)
                repository.AddMaterial("", "", AvatarModifierPackageType.None, 0, true, i switch
                {
                    Ice => [0.1f, 0, 1, 0, 0],
                    Bouncy => [0.43f, 1, 0, 20, 0],
                    _ => [0.43f, 0, 1, 20, 0],
                });
            world = new() { CubeModelMaterial = Get<MaterialLoader>()!.CubeModelMaterial };
            Show(Land(), Vector3.Zero);
            Show(Steps(0.25f, 12, Wood), new(-8, 0, 9));
            Show(Steps(0.5f, 6, Cobble), new(-3, 0, 9));
            Movers();
            // Called once the land, stairs and movers have been shown.
            world.Inventory.LateUpdate();

            // Slightly below the ground's surface at 0, so the water shows inside the pool and
            // stays under the land around it.
            var water = WaterTemplates.Sea(-0.4f);

            var avatar = AvatarTemplates.Local().Copy();
            new OfflineBodies(world).Stand(avatar);
            // Set before the walker is added, because its Start keeps this position as the place
            // to return to after a fall.
            avatar.Transform.Position = stations[0].Place;
            walker = avatar.Add(new PlaygroundWalker { Surroundings = new() { Water = water, Movers = movers },
                MinGround = -WaterDepth - 30 });
            Input.CursorLocked = true;
        }

        protected override void Update()
        {
            if (Input.WentDown(Key.Escape))
                Input.CursorLocked = false;
            else if (Input.WentDown(Key.MouseLeft))
                Input.CursorLocked = true;
            for (int i = 0; i < stations.Length; i++)
            {
                // Relies on the digit keys having consecutive values, so that Digit1 + 8 is the
                // ninth.
                if (!Input.WentDown(Key.Digit1 + i))
                    continue;
                // Moves the avatar without changing its restart place, so a later fall still leads
                // to the first station. The movers go back to their near ends, so that a platform
                // is in reach on arrival.
                walker.GoTo(stations[i].Place, stations[i].Yaw);
                foreach (var mover in movers.ByCubeModel.Values.OfType<PlaygroundMover>())
                    mover.BeginAnew();
            }
        }

        /// <summary>
        /// Runs after the Update calls of the frame, so the camera follows where the avatar has got
        /// to.
        /// </summary>
        protected override void LateUpdate() => MainCameraManager.Instance.UpdateCamera();

        protected override void OnDestroy() => SessionState.End();

        /// <summary>
        /// The parent is set before the position, which makes place relative to the parent if there
        /// is one.
        /// </summary>
        OfflineCubeModel Show(RuntimePrototypeCubeModel prototype, Vector3 place, SceneObject? parent = null)
        {
            var model = world.Show(prototype, ++models);
            if (parent != null)
                model.SceneObject.SetParent(parent, keepWorldPose: false);
            // The position of a cell is its center. Half a cell more puts the bottom there.
            model.SceneObject.Transform.LocalPosition = place + new Vector3(0, prototype.Scale / 2, 0);
            return model;
        }

        RuntimePrototypeCubeModel Land()
        {
            var land = new RuntimePrototypeCubeModel(world.Inventory);
            for (int x = -Size; x <= Size; x++)
                for (int z = -Size; z <= Size; z++)
                {
                    // The pool covers 13 by 13 cells. Springs are three single cubes in the row z
                    // = -20 and a field of 11 by 7 behind them.
                    bool isPool = Math.Abs(x - 36) <= 6 && Math.Abs(z + 24) <= 6, isIce = Math.Abs(x + 36) <= 9 && z is >= -40 and <= -18;
                    bool isSpring = z == -20 && x is 16 or 20 or 24 || x is >= 15 and <= 25 && z is >= -32 and <= -26;
                    // Squares are 4 wide, but x / 4 rounds toward zero, so those around 0 span 7
                    // cells, from -3 to 3.
                    byte ground = isIce ? Ice : isSpring ? Bouncy : (x / 4 + z / 4 & 1) == 0 ? Grass : LightGrass;
                    // A pool column is just its floor cube. The ring one cell wider is filled from
                    // the floor up to form the walls, and elsewhere the land is a single layer at
                    // y = -1.
                    if (isPool)
                        Put(x, -WaterDepth, z, Sand);
                    else
                        for (int y = Math.Abs(x - 36) <= 7 && Math.Abs(z + 24) <= 7 ? -WaterDepth : -1; y < 0; y++)
                            Put(x, y, z, y == -1 ? ground : Sand);
                }
            // Ramps from gentle to too steep to walk on, each with a landing.
            for (int i = 0; i < 3; i++)
                Ramp(-36 + i * 5, i + 1);
            // Leans of 3, 2 and 1 quarters per row, so the walls get steeper from left to right.
            for (int i = 0; i < 3; i++)
                for (int x = 0; x < 3; x++)
                    for (int y = 0; y < 4; y++)
                        for (int z = 10; z < 18; z++)
                            SteepRow(-21 + i * 5 + x, y, z, 3 - i);
            // An ice slide down to the rink.
            for (int x = -38; x <= -34; x++)
                for (int z = 0; z < 8; z++)
                    for (int y = 0; y <= z / 2; y++)
                    {
                        // Two cells of z climb one cube: the first goes from 0 to 2 quarters, the
                        // second from 2 to 4. The brick slope on the other side mirrors this, so
                        // its heights are swapped.
                        int low = z % 2 * 2, high = low + 2;
                        land.AddCube(new(x, y, -17 + z), new(y < z / 2 ? new CubeCell(Ice) : Slope(low, high, Ice)));
                        land.AddCube(new(x, y, 1 - z), new(y < z / 2 ? new CubeCell(Brick) : Slope(high, low, Brick)));
                        // At z = 7 the loop over y runs from 0 to 3, which makes the landing 4
                        // high, level with the upper ends of both slopes.
                        if (z == 7)
                            for (int landing = -9; landing < -6; landing++)
                                Put(x, y, landing, Brick);
                    }
            // Bumps like those that builders make.
            var random = new Random(2);
            for (int x = -8; x <= 8; x++)
                for (int z = -40; z <= -18; z++)
                {
                    // Lowers the four top corners by 2 to 4 quarters, leaving heights of 0 to 2.
                    // Cubes draw their corners separately, so neighbours meet in small ledges. The
                    // seed keeps the bumps the same in each run.
                    var corners = CubeBase.IdentityByteCorners;
                    for (int corner = 0; corner < 4; corner++)
                        corners[corner] -= (byte)(5 * random.Next(2, 5));
                    land.AddCube(new(x, 0, z), new(new CubeCell(corners, Cube.CreateMaterialArray(Rock))));
                }
            return land;

            void Put(int x, int y, int z, byte material) => land.AddCube(new(x, y, z), new(new CubeCell(material)));

            void Ramp(int left, int quarters)
            {
                for (int z = 0; z < 12 / quarters + 4; z++)
                    for (int x = left; x < left + 3; x++)
                    {
                        // With 2 quarters per cell, z = 3 gives low 6, high 8 and top 1: one full
                        // cube, and on it a slope from 2 to 4. Taking 1 from high keeps a height
                        // of exactly 4 in the lower cube. Beyond 12 quarters both ends are equal,
                        // which forms the landing of four cells.
                        int low = Math.Min(z * quarters, 12), high = Math.Min(low + quarters, 12), top = (high - 1) / 4;
                        for (int y = 0; y < top; y++)
                            Put(x, y, 10 + z, Brick);
                        land.AddCube(new(x, top, 10 + z), new(Slope(Math.Max(0, low - top * 4), high - top * 4, Brick)));
                    }
            }

            // Each row of cubes leans back by the given number of quarters.
            void SteepRow(int x, int y, int z, int quarters)
            {
                // How far back the face is at the row's lower and upper edge, in quarters from
                // this cell's front. For 3 quarters and y = 1, the cell at z = 10 has 3 and 6,
                // clamped to 3 and 4; the next has -1 and 2, clamped to 0 and 2; the one after is
                // a full cube.
                int bottom = y * quarters - (z - 10) * 4, top = bottom + quarters;
                // The face lies wholly behind this cell, so it stays empty.
                if (bottom >= 4)
                    return;
                var corners = CubeBase.IdentityByteCorners;
                corners[0] = corners[1] = 0;
                (corners[0], corners[1]) = ((byte)(20 + Math.Clamp(top, 0, 4)), (byte)(120 + Math.Clamp(top, 0, 4)));
                (corners[7], corners[6]) = ((byte)Math.Clamp(bottom, 0, 4), (byte)(100 + Math.Clamp(bottom, 0, 4)));
                land.AddCube(new(x, y, z), new(new CubeCell(corners, Cube.CreateMaterialArray(Metal))));
            }
        }

        /// <summary>A cube whose top rises along z between two heights in quarters.</summary>
        static CubeCell Slope(int front, int back, byte material)
        {
            // A corner byte holds x * 25 + y * 5 + z, each from 0 to 4 quarters. Corners 0 to 3
            // are the top ones, the first two at the front. Slope(2, 4) writes 10, 110, 124 and
            // 24. Heights outside 0 to 4 would spill into x.
            var corners = CubeBase.IdentityByteCorners;
            corners[0] = corners[1] = 0;
            (corners[0], corners[1], corners[2], corners[3]) =
                ((byte)(5 * front), (byte)(100 + 5 * front), (byte)(104 + 5 * back), (byte)(4 + 5 * back));
            return new(corners, Cube.CreateMaterialArray(material));
        }

        RuntimePrototypeCubeModel Steps(float scale, int count, byte material)
        {
            var steps = new RuntimePrototypeCubeModel(world.Inventory) { Scale = scale };
            // Keeps stairs 3 units wide at either scale: 12 cells of 0.25 or 6 of 0.5. The second
            // half of the z range no longer rises and forms the landing.
            int width = (int)(3 / scale);
            for (int z = 0; z < count * 2; z++)
                for (int x = 0; x < width; x++)
                    for (int y = 0; y <= Math.Min(z, count - 1); y++)
                        steps.AddCube(new(x, y, z), new(new CubeCell(material)));
            return steps;
        }

        void Movers()
        {
            // A place of -0.9 puts the bottom there and the top at 0.1, low enough over the ground
            // to step on.
            Move(Plate(5, 5, Metal), new(10, -0.9f, 12), new() { Way = new(0, 8, 0) });
            Move(Plate(5, 5, Wood), new(22, -0.9f, 12), new() { Way = new(0, 0, 20), Seconds = 10 });
            // Kept because the next plate is attached to it, and so turns with it while following
            // its own way.
            var table = Move(Plate(11, 11, Cobble), new(36, -0.9f, 16), new() { Turn = 40 });
            Move(Plate(3, 3, Brick), new(-3, 0.02f, 0), new() { Way = new(6, 1.5f, 0), Seconds = 5 }, table);
            // A wall that pushes avatars along the ground, toward another wall.
            var wall = Plate(7, 1, Brick);
            for (int x = -3; x <= 3; x++)
                wall.AddCube(new(x, 1, 0), new(new CubeCell(Brick)));
            Move(wall, new(0, 0.05f, 24), new() { Way = new(0, 0, 12), Seconds = 9 });
        }

        RuntimePrototypeCubeModel Plate(int width, int length, byte material)
        {
            var plate = new RuntimePrototypeCubeModel(world.Inventory);
            // Centres odd sizes on cell 0, such as -2 to 2 for 5, so a turning plate spins about
            // its middle cell. An even size would reach one cell further to the negative side.
            for (int x = 0; x < width; x++)
                for (int z = 0; z < length; z++)
                    plate.AddCube(new(x - width / 2, 0, z - length / 2), new(new CubeCell(material)));
            return plate;
        }

        SceneObject Move(RuntimePrototypeCubeModel prototype, Vector3 place, PlaygroundMover mover, SceneObject? parent = null)
        {
            // Show has to place the model first, since the mover takes its LocalPosition as the
            // near end when it is created.
            var model = Show(prototype, place, parent);
            movers.ByCubeModel.Add(model.Id, model.SceneObject.Add(mover));
            return model.SceneObject;
        }
    }
}
