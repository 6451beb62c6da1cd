/*
 * Puts one object of each standard item into a world, deletes them one after another with the
 * Delete key, and expects no question. The list of objects is filled while the server builds the
 * world, so it is only complete after joining.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Editor;

public sealed class NewItemsPopupTest
{
    /// <summary>New objects have no changed settings.</summary>
    [Fact]
    public void Delete_UnmodifiedItem_NeedsNoConfirmation()
    {
        var things = new List<(StandardItem Item, int Id)>();
        using var run = new RunningGame(options => options.SampleWorld = () =>
        {
            var world = SmallIsland.Create();
            foreach (var item in StandardItems.All)
            {
                // All parts get the item's id, as the comparison with the original needs to know
                // where they came from.
                var thing = item.Build(world);
                foreach (var part in world.Tree(thing))
                    part.ItemId = item.Id;
                things.Add((item, thing.Id));
            }
            return world;
        });
        // Items that aren't free are bought before joining, so that the builder owns all of them.
        var builder = run.Server.Profiles.FindOrCreate("One").Value;
        foreach (var item in StandardItems.All)
            if (!item.IsFree)
                run.Server.Get<PurchaseStore>().Add(builder, QBProductType.Item, $"{item.Id}", gold: 0);
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
        var editor = ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;
        var asked = new List<string>();
        foreach (var (item, id) in things)
        {
            editor.SelectWO(id, addToSelection: false, showVisuals: true);
            editor.Event = EditorEvent.ObjectSelected;
            run.Frames(1);
            Input.FeedKey(Key.Delete, true);
            run.Frames(1);
            Input.FeedKey(Key.Delete, false);
            run.Frames(1);
            // The question is answered and its item noted, so one run names all the items
            // concerned.
            if (Scenes.FindFirst<DeleteConfirmation>() is not { } question)
                continue;
            asked.Add(item.Name);
            question.KeepButton.Click();
            run.Frames(1);
        }
        Assert.Empty(asked);
        run.Until(() => !things.Exists(thing => QBGameControllerBase.WOCM.Contains(thing.Id)));
    }
}
