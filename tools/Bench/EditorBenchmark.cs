using System.Diagnostics;
using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Cubes;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>The cost of the builders' tools per frame.</summary>
public sealed class EditorBenchmark : IBenchmark
{
    const int Places = 8, Side = 10;

    public IEnumerable<BenchmarkCase> Cases =>
    [
        // Finds the object under the pointer, at positions all over the screen.
        new("editor.pick_ms", "ms", () =>
        {
            JoinedGame.Join(QBGameMode.Edit);
            // The click that opens the window.
            Input.FeedKey(Key.MouseRight, true);
            JoinedGame.Frame();
            Input.FeedKey(Key.MouseRight, false);
            for (int i = 0; i < 60; i++)
                JoinedGame.Frame();
            return () =>
            {
                double milliseconds = 0;
                bool isAnythingThere = false;
                for (int i = 0; i < Places * Places; i++)
                {
                    Input.FeedPointer(new(Screen.Width * (i % Places + 0.5f) / Places, Screen.Height * (i / Places + 0.5f) / Places));
                    Loop.Frame(0.016f);
                    long start = Stopwatch.GetTimestamp();
                    isAnythingThere |= EditModeObjectPicker.Pick(out _);
                    milliseconds += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                }
                return isAnythingThere ? milliseconds / (Places * Places)
                    : throw new InvalidDataException("There is no object under the pointer.");
            };
        }),
        // The longest frame until the window has opened on its fullest page, with all models.
        new("editor.open_inventory_frame_ms", "ms", () =>
        {
            JoinedGame.Join(QBGameMode.Edit);
            for (int i = 0; i < 60; i++)
                JoinedGame.Frame();
            var screens = (Component)QBGameControllerBase.EditModeUI!;
            return () =>
            {
                double longest = 0;
                for (int i = 0; i < 90; i++)
                {
                    long start = Stopwatch.GetTimestamp();
                    if (i == 0)
                        screens.Get<IPlayerInventory>()!.OpenTab(UIPushOption.Blocking, (int)InventoryCategoryType.Logic);
                    Loop.Frame(0.016f);
                    longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                }
                screens.Get<IUIStack>()!.PopGroups(UIGroupFlags.InventoryUI);
                for (int i = 0; i < 30; i++)
                    JoinedGame.Frame();
                return longest;
            };
        }),
        // Moves the whole face of a wall by one step, until the new mesh is ready.
        BenchmarkCase.Milliseconds("editor.drag_face_ms", () =>
        {
            var world = new Content.OfflineCubeWorld();
            var prototype = new RuntimePrototypeCubeModel(world.Inventory);
            for (int cell = 0; cell < Side * Side; cell++)
                prototype.AddCube(new(cell % Side, cell / Side, 0), new(new CubeCell(21)));
            world.Show(prototype, 1);
            world.Inventory.LateUpdate();
            float step = -GridPoints.CubeSegmentSize;
            return () =>
            {
                step = -step;
                for (int cell = 0; cell < Side * Side; cell++)
                {
                    var place = new IntVector(cell % Side, cell / Side, 0);
                    var pick = new CubePickingInfo { Cube = prototype.GetCube(place), PickedFace = Face.Front, ILocalPos = place };
                    var state = CubeOutOfBoundState.NoChange;
                    Cube.MoveFace(pick, step, Vector3.UnitZ, ref state);
                    prototype.CornersChanged(place, pick.Cube!);
                }
                world.Inventory.LateUpdate();
                prototype.DeltaCubes.Clear();
            };
        }),
    ];
}
