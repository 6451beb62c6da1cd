/*
 * Times the frames of a joined game whose accessory shop is open, without the cost of real
 * graphics. The preparation joins the world, puts a silent graphics driver in place, opens the
 * shop on its hats, runs frames until the items are there and sets them turning. Each run then
 * times 60 frames, one by one, and returns their mean.
 */
using System.Diagnostics;
using Pavuro.Client.Accessories;
using Pavuro.Client.AvatarEditor;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;

namespace Pavuro.Bench;

/// <summary>The cost of the accessory shop.</summary>
public sealed class ShopBenchmark : IBenchmark
{
    public IEnumerable<BenchmarkCase> Cases =>
    [
        // The game's own work in a frame with eight rotating avatars on a page, and the large one beside them.
        new("shop.page_frame_ms", "ms", () =>
        {
            JoinedGame.Join();
            var driver = SilentDriver.Start();
            var screens = (Component)QBGameControllerBase.PlayModeUI!;
            screens.Get<SharedWindows>()!.Open<AccessoryShop>(shop => shop.StartingTab = AccessoryCategoryClient.Hats);
            while (AccessoryDataManager.Catalog is null)
                JoinedGame.Frame();
            // With 16 ms of sleep per frame, the items get about two seconds to load.
            for (int i = 0; i < 120; i++)
                JoinedGame.Frame();
            var cells = Scenes.FindFirst<AccessoryShop>()!.Object.GetAllBelow<ShopItemCell>();
            // A previewer without a body yields null, which also differs from 1, so it counts as
            // not loaded.
            if (cells.Count != 8 || cells.Exists(cell => cell.Previewer.Body.OrNull()?.Accessories.Attached.Count != 1))
                throw new InvalidDataException("Some items haven't loaded.");
            foreach (var cell in cells)
                cell.Previewer.IsTurning = true;
            return () =>
            {
                const int Frames = 60;
                double milliseconds = 0;
                for (int i = 0; i < Frames; i++)
                {
                    GraphicsDevice.Current = driver;
                    long start = Stopwatch.GetTimestamp();
                    Loop.Frame(1 / 60f);
                    milliseconds += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                    GraphicsDevice.Current = null;
                }
                return milliseconds / Frames;
            };
        }),
    ];
}
