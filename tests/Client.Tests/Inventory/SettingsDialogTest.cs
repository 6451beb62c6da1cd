/*
 * Opens the editor's settings dialogs in a running game with its own server, where the player
 * "One" builds in the showroom world. A dialog is created by the SettingsFactory, read back as the
 * top screen of the UI stack, and operated through its widgets. Changes usually show in the
 * client's data at once but reach the server later, often only when the dialog closes. Tests
 * therefore wait with run.Until or run.Settle before they compare the server's copy, which they
 * read with Stored. Errors logged on the way are collected by the game and checked with
 * TakeErrors.
 */
using Pavuro.Client.Editor;
using Pavuro.Client.GameModes;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Roles;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Inventory;

public sealed class SettingsDialogTest : IDisposable
{
    /// <summary>Kinds with their own screens.</summary>
    static readonly WorldObjectType[] withoutDialog = [WorldObjectType.PickupCubeGun, WorldObjectType.AvatarSpawnRoleCreator];

    /// <summary>
    /// xUnit creates the class anew for each test, so objects that one test changes or deletes are
    /// back in the next.
    /// </summary>
    readonly RunningGame run = new(options => options.SampleWorld = Showroom.Create);

    public SettingsDialogTest()
    {
        run.Join("One", QBGameMode.Edit);
        // Dialogs are put on this stack, so no test may open one before it is ready.
        run.Until(() => Screens.Get<IUIStack>()!.StackReady);
    }

    /// <summary>
    /// Looked up at each use, because some tests leave the game and join again, and a stored
    /// reference could then belong to the former screens.
    /// </summary>
    static Component Screens => (Component)QBGameControllerBase.EditModeUI!;

    static SettingsFactory Factory => Screens.Get<SettingsFactory>()!;

    /// <summary>
    /// Only valid while a dialog is the top screen. Tests that wait for a dialog to close ask the
    /// stack themselves, since they expect null there.
    /// </summary>
    static SettingsBase Dialog => Screens.Get<IUIStack>()!.Peak()!.Get<SettingsBase>()!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Selection_EveryKind_HasFinitePivot()
    {
        var selectable = QBGameControllerBase.WOCM.WorldObjects.Values.Where(wo => wo.HasInteractionFlag(InteractionFlags.Selectable))
            .ToList();
        foreach (var wo in selectable)
            wo.Select(Color.White);
        // Makes sure that the showroom still contains a text, so that the next check covers one.
        Assert.Contains(selectable, wo => wo is QBTextMsg);
        // One NaN or infinite coordinate makes the squared length NaN or infinite too, so a single
        // number covers all three axes.
        Assert.DoesNotContain(selectable, wo => !float.IsFinite(wo.WorldPivot.LengthSquared()));
    }

    [Fact]
    public void TextConnector_LongText_IsOutsideText()
    {
        var sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First();
        // The text grows the bounds, and the connector has to move along, to the left of their
        // smallest X.
        sign.PartialUpdateWOData(new() { { "text", "A writing that is longer than most" } });
        Assert.True(sign.InputConnectorOffset.X < sign.GetLocalBounds(BoundsContext.Insert).Min.X);
    }

    [Fact]
    public void SettingsDialog_EveryKindWithSettings_OpensWithoutErrors()
    {
        // Drops errors from starting the game, which would otherwise be blamed on the first
        // object.
        run.TakeErrors();
        // Works on a copy, because Check runs frames, and a dictionary that changes during its
        // enumeration throws.
        foreach (var wo in QBGameControllerBase.WOCM.WorldObjects.Values.ToArray())
        {
            // The three conditions are independent: an object can have a normal dialog, one for
            // respawning and one for each kind of requirement, and each of them is checked.
            if (wo.HasInteractionFlag(InteractionFlags.HasSettings) && !withoutDialog.Contains(wo.WorldObjectType))
                Check(wo, () => Factory.CreateSettingsDialog(wo.Id));
            if (wo.HasInteractionFlag(InteractionFlags.CanRespawn))
                Check(wo, () => Factory.CreateRespawnSetting(wo.Id));
            if (wo.HasInteractionFlag(InteractionFlags.CanUseGameCoins))
                foreach (var requirement in Enum.GetValues<UseRequirementType>())
                    Check(wo, () => Factory.CreateSettingsDialog(wo.Id, requirement));
        }

        // Opens one dialog and tries its sliders. The tuple assignment first reads both ends and
        // then calls the setter twice, from left to right, so each slider goes to its minimum and
        // stays at its maximum. The messages name the object, as the loop visits many.
        void Check(QBWorldObjectClient wo, Action open)
        {
            open();
            Assert.True(Dialog.HeaderText.Value.Length > 0, $"{wo}");
            Assert.NotEmpty(Dialog.Widgets.Children);
            // Every slider can be moved to both ends.
            foreach (var slider in Dialog.Widgets.GetAllBelow<Slider>())
                (slider.Value, slider.Value) = (slider.Min, slider.Max);
            // Errors in code that only runs with the next frame have to appear before they are
            // taken, or they would count for the next object.
            run.Frames(1);
            Assert.True(run.TakeErrors() is [], $"{wo}");
        }
    }

    [Fact]
    public void SettingsDialog_ValuesChanged_AppliesNowAndSendsWhenClosed()
    {
        var lamp = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PointLight)[0];
        var counter = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CountingCube)[0];
        Factory.CreateSettingsDialog(lamp.Id);
        var (color, range) = (Dialog.Object.GetBelow<SettingsColor>()!, Dialog.Object.GetBelow<SettingsSlider>()!);
        color.Channels[0].Value = 0.25f;
        range.Slider.Value = 3.14159f;
        // No frame has passed, so the widgets write to the client's data directly. The slider
        // rounds 3.14159 to one decimal.
        Assert.Equal((0.25f, 3.1f), (((float[])lamp.Data!["color"]!)[0], lamp.Data["range"]));
        run.Frames(20);
        // The lamp still has its former range on the server, as nothing is sent while the dialog
        // stays open.
        Assert.Equal(8f, Stored(lamp, "range"));

        // Opening another dialog closes this one.
        Factory.CreateSettingsDialog(counter.Id);
        run.Until(() => Stored(lamp, "range") is 3.1f);
        // The color is read without waiting again, so it may not arrive later than the range.
        Assert.Equal(0.25f, ((float[])Stored(lamp, "color")!)[0]);
        // Halves go to the even neighbour: 7.5 becomes 8, but 6.5 becomes 6. A comma counts as a
        // decimal separator, or "6,5" would be 65. Text without a number gives 1 instead of
        // keeping the former 6, and 1000 is limited to 99.
        foreach (var (written, expected) in (ReadOnlySpan<(string, int)>)[("7.5", 8), ("6,5", 6), ("letters", 1), ("1000", 99)])
        {
            var field = Dialog.Object.GetBelow<SettingsSlider>()!.InputField;
            field.Activate();
            field.Value = written;
            // The number is only read when the field loses the focus. Afterwards the field must
            // show what was stored, not what was written.
            field.Deactivate();
            run.Frames(1);
            Assert.Equal((expected, $"{expected}"), (counter.Data!["startingValue"], field.Value));
        }
        Assert.Equal("Counts down from: at most 99", Dialog.Object.GetBelow<SettingsSlider>()!.Label.Value);

        // Opening a field with a named value doesn't change it.
        var sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First();
        Factory.CreateSettingsDialog(sign.Id);
        var size = Dialog.Object.GetBelow<SettingsSlider>()!;
        // The field shows 0.3 as "Large". If leaving the field read that text like a written
        // number, it would be treated like "letters" above.
        size.Slider.Value = 0.3f;
        size.InputField.Activate();
        size.InputField.Deactivate();
        Assert.Equal((0.3f, "Large"), (sign.Data!["textSize"], size.InputField.Value));

        // Settings that all clients must change at the same moment are applied by the server.
        var rotator = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().First();
        Factory.CreateSettingsDialog(rotator.Id);
        Dialog.Object.GetBelow<SettingsSlider>()!.Slider.Value = 2;
        // This is the client's own copy. Unlike the lamp's, it only changes after the server has
        // answered, so the test has to wait.
        run.Until(() => Blueprints.Settings(rotator.Data)!["AngularSpeed"] is 2f);

        // Deleting the object closes the dialog, but no other screens.
        string error = "";
        Assert.True(rotator.Delete(QBGameControllerBase.WOCM, ref error));
        run.Until(() => Screens.Get<IUIStack>()!.Peak()!.Get<SettingsBase>() is null);
        // Gives a second, unwanted closing time to happen before the remaining screens are
        // compared.
        run.Frames(20);
        Assert.Equal(["StackBottom", "TerrainTools"], Screens.Get<UIStack>()!.Names);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Others don't see what the builder is writing, so they may think that nobody needs the object.</summary>
    [Fact]
    public void SettingsDialog_OtherBuilderDeletesObject_KeepsObjectUntilClosed()
    {
        // Joins the same server as a second builder, without screens of its own.
        using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
        int sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First().Id;
        Factory.CreateSettingsDialog(sign);
        // The editor sends its object in the next frame.
        run.Frames(1);
        run.Settle();
        // A return code other than 0 is a refusal. The same request succeeds below, so only the
        // open dialog was in the way.
        Assert.NotEqual(0, other.Ask(new UnregisterWorldObject(sign)).ReturnCode);
        Screens.Get<IUIStack>()!.Pop();
        run.Frames(1);
        run.Settle();
        Assert.Equal(0, other.Ask(new UnregisterWorldObject(sign)).ReturnCode);
    }

    /// <summary>The other letters would start playtests, open windows or switch to full screen.</summary>
    [Fact]
    public void SettingsDialog_ObjectDeletedWhileTyping_IgnoresNextKeys()
    {
        var sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First();
        Factory.CreateSettingsDialog(sign.Id);
        run.Frames(3);
        Dialog.Object.GetBelow<SettingsInputField>()!.InputField.Activate();
        run.Frames(3);
        // The field has the focus, so this O is text and doesn't reach the shortcut for full
        // screen.
        Press(Key.O);
        string error = "";
        Assert.True(sign.Delete(QBGameControllerBase.WOCM, ref error));
        run.Until(() => Screens.Get<IUIStack>()!.Peak()!.Get<SettingsBase>() is null);
        run.Frames(5);
        // The dialog is gone, but the player may still be typing. The shortcut has to ignore this
        // key.
        Press(Key.O);
        Assert.False(FullScreenController.FullScreen);
        double closedAt = Time.Real;
        // Waits in real time, not in frames. Afterwards the shortcut has to work again, which also
        // proves that the key pressed before was ignored on purpose.
        run.Until(() => Time.Real - closedAt > 1.5);
        Press(Key.O);
        Assert.True(FullScreenController.FullScreen);
        // Switches back, because the full screen state is static and would last into other tests.
        Press(Key.O);
        Assert.Empty(run.TakeErrors());

        // Lets a frame pass after each change, so that the game sees the key both down and up.
        void Press(Key key)
        {
            Input.FeedKey(key, true);
            run.Frames(1);
            Input.FeedKey(key, false);
            run.Frames(1);
        }
    }

    [Fact]
    public void SettingsDialog_GameClosedMeanwhile_SendsChanges()
    {
        // Keeps the ID and not the object, since joining again loads the world anew and the object
        // is looked up there.
        int sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First().Id;
        Factory.CreateSettingsDialog(sign);
        Dialog.Object.GetBelow<SettingsInputField>()!.InputField.Value = "Home";
        // Leaves with the dialog still open, so leaving itself has to send the text.
        Rejoin();
        Assert.Equal("Home", QBGameControllerBase.WOCM.GetWorldObjectClient(sign)!.Data!["text"]);

        int role = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.AvatarSpawnRoleCreator)[0].Id;
        Factory.CreateSettingsDialog(role);
        // Roles have their own screens, so the test goes from the menu to the skills and picks a
        // skill as a player would.
        Scenes.FindFirst<SpawnRoleEditorMenu>()!.OnSkillsEditPressed();
        var skills = Scenes.FindFirst<SpawnRoleSkillsEditor>()!;
        skills.AddSkillPressed(SkillCategory.Tactical);
        Scenes.FindFirst<SpawnRoleSkillSelectionElement>()!.AddSkill();
        var speed = skills.Object.GetBelow<SkillSetting>()!.Slider;
        speed.Value = speed.Min;
        // Remembers the settings as the client has them before leaving, to compare them with what
        // the server returns.
        string chosen = Skills();
        Rejoin();
        Assert.Equal(chosen, Skills());

        // Turns the nested settings into text, so that two separately loaded dictionaries are
        // compared by content.
        string Skills() => WorldListing.Of((DataDictionary)QBGameControllerBase.WOCM.GetWorldObjectClient(role)!.Data!["AvatarSettings"]!);

        // The frame lets the screens handle the last input before the game closes. Joining under
        // the same name in edit mode loads the world from the server again, so data that only this
        // client had is lost.
        void Rejoin()
        {
            run.Frames(1);
            run.Leave();
            run.Join("One", QBGameMode.Edit);
            run.Until(() => Screens.Get<IUIStack>()!.StackReady);
            Assert.Empty(run.TakeErrors());
        }
    }

    [Fact]
    public void SettingsDialog_GamePublishedMeanwhile_PublishesChanges()
    {
        int sign = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBTextMsg>().First().Id;
        Factory.CreateSettingsDialog(sign);
        Dialog.Object.GetBelow<SettingsInputField>()!.InputField.Value = "Home";
        run.Frames(1);
        string? told = null;
        // Subscribes before publishing, so that the answer can't be missed.
        QBGameControllerBase.Game.OnPublishedPlanet += answer => told = answer;
        // The dialog is still open here. Publishing has to include its text, although closing it
        // would normally send that.
        Scenes.FindFirst<DesktopCubeModelingController>()!.PublishGame();
        Scenes.FindFirst<ConfirmationPopup>()!.Ok();
        run.Until(() => told != null);
        Assert.Equal("Successfully published planet", told);
        // The old client had the text since it was written. Only a newly loaded world shows what
        // was kept.
        run.Leave();
        run.Join("One");
        Assert.Equal("Home", QBGameControllerBase.WOCM.GetWorldObjectClient(sign)!.Data!["text"]);
    }

    /// <summary>Fields only report a number when they lose the focus.</summary>
    [Fact]
    public void SettingsDialog_GameClosedWhileTypingNumber_SavesIt()
    {
        int counter = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBCountingCube>().First().Id;
        Factory.CreateSettingsDialog(counter);
        var field = Dialog.Object.GetBelow<SettingsSlider>()!.InputField;
        field.Activate();
        field.Value = "42";
        // The field is never deactivated, so leaving the game has to make it report the 42.
        run.Frames(1);
        run.Leave();
        run.Join("One");
        Assert.Equal(42, QBGameControllerBase.WOCM.GetWorldObjectClient(counter)!.Data!["startingValue"]);
    }

    /// <summary>Even if a number is displayed rounded, or the object is older than the setting.</summary>
    [Fact]
    public void SettingsDialog_OpenedOnly_ChangesNothing()
    {
        var lamp = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PointLight)[0];
        var round = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.RoundCube)[0];
        var hider = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.ModelToggle)[0];
        // Stores a number with more decimals than the slider keeps. If the dialog wrote back what
        // it displays, the server would have 3.1.
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(lamp.Id, "range", 3.14159f);
        run.Until(() => lamp.Data!["range"] is 3.14159f);
        // Removes the setting on both sides, as in an object from before it existed. Both calls
        // must return true, so the test fails if the setting wasn't there.
        Assert.True(hider.Data!.Remove("showOutline") && run.AskServer(world => world.Find(hider.Id)!.Data!.Remove("showOutline")));
        int fields = 0;
        foreach (var wo in (QBWorldObjectClient[])[lamp, round, hider])
        {
            Factory.CreateSettingsDialog(wo.Id);
            run.Frames(1);
            foreach (var field in Dialog.Object.GetAllBelow<InputField>())
            {
                // Entering and leaving a field without typing is the moment when a displayed
                // number could be read back as a new one.
                field.Activate();
                run.Frames(1);
                field.Deactivate();
                run.Frames(1);
                fields++;
            }
            // A missing "showOutline" has to appear as switched on, without being written to the
            // object.
            Assert.True(wo != hider || Dialog.Object.GetBelow<SettingsToggle>()!.Toggle.Value);
            Screens.Get<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUISubMenu);
            // Gives wrongly sent changes time to reach the server before its data is compared.
            run.Settle();
        }
        // Proves that the loop found fields at all.
        Assert.Equal(5, fields);
        // Stored returns null for a missing setting, so opening the dialog hasn't added it.
        Assert.Equal((3.14159f, null), (Stored(lamp, "range"), Stored(hider, "showOutline")));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void SettingsDialog_EmptyTeamNameOrNoStars_UsesDefaultOrMessage()
    {
        var teams = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.TeamEditor)[0];
        Factory.CreateSettingsDialog(teams.Id);
        var name = Dialog.Object.GetBelow<SettingsInputField>()!.InputField;
        foreach (var (written, called) in (ReadOnlySpan<(string, string)>)[("Foxes", "Foxes"), ("  ", "Blue Team")])
        {
            name.Value = written;
            run.Frames(1);
            run.Until(() => QBGameControllerBase.Game.TeamManager.GetTeamName(QBTeam.Blue) == called);
        }
        // Blanks remove the stored name instead of replacing it, and without one the team is
        // called "Blue Team".
        Assert.Null(Stored(teams, "Blue"));

        var lever = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.UseLever)[0];
        // Deletes one star per round, from a copy of the list, and opens the dialog each time with
        // fewer stars left.
        foreach (var star in QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectibleItem).ToArray())
        {
            Factory.CreateSettingsDialog(lever.Id, UseRequirementType.Star);
            // The slider is missing when there are too few stars, and then a message takes its
            // place.
            if (Dialog.Object.GetBelow<SettingsSlider>() is { } stars)
                stars.Slider.Value = 1;
            string error = "";
            Assert.True(star.Delete(QBGameControllerBase.WOCM, ref error));
            run.Until(() => !QBGameControllerBase.WOCM.Contains(star.Id));
        }
        Factory.CreateSettingsDialog(lever.Id, UseRequirementType.Star);
        Assert.Null(Dialog.Object.GetBelow<SettingsSlider>());
        Assert.StartsWith("Place at least two stars", Dialog.Widgets.GetBelow<Text>()!.Value);
        // The requirement has to go as well, or the lever would ask for stars that no longer
        // exist.
        run.Until(() => lever.Data!.GetValueOrDefault("starAmount") is null or 0);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>New players saw the default names, but builders kept playing as the "Foxes".</summary>
    [Fact]
    public void TeamEditor_Deleted_RestoresDefaultNames()
    {
        var (world, names) = (QBGameControllerBase.WOCM, QBGameControllerBase.Game.TeamManager);
        var editor = world.GetWorldObjectsByType(WorldObjectType.TeamEditor)[0];
        // Sent through the server like any builder's change, so the name has to come back before
        // it is checked.
        QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(editor.Id, "Blue", "Foxes");
        run.Until(() => names.GetTeamName(QBTeam.Blue) == "Foxes");
        string error = "";
        Assert.True(editor.Delete(world, ref error));
        run.Until(() => !world.Contains(editor.Id));
        // Not waited for: when the editor has left the world, the names must already be reset.
        Assert.Equal("Blue Team", names.GetTeamName(QBTeam.Blue));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void TeamButton_Clicked_StoresOrRemovesTeam()
    {
        var plate = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.PressurePlate)[0];
        // The second round starts with what the first one stored. "Red Team" is stored as 1, while
        // "All teams" removes the setting.
        foreach (var (before, after, stored) in ((string, string, object?)[])
            [("All teams", "Red Team", 1), ("Red Team", "All teams", null)])
        {
            Factory.CreateSettingsDialog(plate.Id, UseRequirementType.Team);
            var buttons = Dialog.Object.GetAllBelow<SettingsButton>();
            Assert.Equal(5, buttons.Count);
            Assert.Equal(before, Selected());
            buttons.Find(button => button.Label.Value == after)!.Button.Click();
            Assert.Equal(after, Selected());
            Screens.Get<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUISubMenu);
            // Compares boxed numbers by value and accepts null on either side, whereas == would
            // compare references.
            run.Until(() => Equals(Stored(plate, "team"), stored));

            // Single throws unless exactly one button is outlined, so this also finds a former
            // choice that stayed marked.
            string Selected() => buttons.Single(button => button.SelectedOutline.ActiveSelf).Label.Value;
        }
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void SoundDialog_SoundPointedAtOrClicked_PreviewsOrStoresIt()
    {
        var speaker = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.SoundEmitter)[0];
        object? before = speaker.Data!.GetValueOrDefault("url");
        Factory.CreateSoundsInventory(speaker.Id);
        var sounds = Dialog.Object.GetAllBelow<SoundViewItem>();
        run.Until(() => sounds.TrueForAll(sound => sound.SoundImage.ActiveSelf));
        var (rain, wind) = (sounds.Find(sound => sound.Title.Value == "Rain")!, sounds.Find(sound => sound.Title.Value == "Wind")!);
        // Pointing at a sound changes only this client's data for a preview. A click stores the
        // sound.
        rain.OnPointerEnter(default!);
        Assert.EndsWith("rain", (string)speaker.Data!["url"]!);
        rain.OnPointerExit(default!);
        wind.OnClick();
        run.Frames(1);
        // Closes the window while pointing at another sound.
        Dialog.Object.GetAllBelow<SoundViewItem>().First(sound => sound.Title.Value == "Rain").OnPointerEnter(default!);
        Screens.Get<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUISubMenu);
        run.Until(() => Stored(speaker, "url") is string url && url.EndsWith("wind"));
        // The last preview was never ended by the pointer. Closing has to undo it, and these
        // frames give a late change time to appear before the client's sound is compared.
        run.Frames(60);
        Assert.EndsWith("wind", (string)speaker.Data["url"]!);
        Assert.NotEqual(before, speaker.Data["url"]);

        // During a preview, another builder selects a sound.
        Factory.CreateSoundsInventory(speaker.Id);
        sounds = Dialog.Object.GetAllBelow<SoundViewItem>();
        run.Until(() => sounds.TrueForAll(sound => sound.SoundImage.ActiveSelf));
        (rain, wind) = (sounds.Find(sound => sound.Title.Value == "Rain")!, sounds.Find(sound => sound.Title.Value == "Wind")!);
        rain.OnPointerEnter(default!);
        // Calls the handler for updates directly, as if the other builder's change had just
        // arrived.
        QBGameControllerBase.WOCM.OnUpdateWorldObjectDataPartialEvent(speaker.Id, new() { ["url"] = before });
        rain.OnPointerExit(default!);
        // The preview began with "wind". Ending it must not bring that back over the other
        // builder's sound.
        Assert.Equal(before, speaker.Data["url"]);
        // The next preview has to return to the new sound too, not to one remembered from the
        // first.
        wind.OnPointerEnter(default!);
        wind.OnPointerExit(default!);
        Assert.Equal(before, speaker.Data["url"]);

        // With several pages.
        Factory.SoundsTemplate.SlotsPerPage = 4;
        Factory.CreateSoundsInventory(speaker.Id);
        run.Frames(1);
        // Takes the last of the buttons that turn pages. Two sounds are left on the page it opens,
        // as with six sounds in pages of four.
        Dialog.Object.GetAllBelow<InventoryTurnPage>()[^1].Get<Button>()!.Click();
        run.Frames(1);
        Assert.Equal(2, Dialog.Object.GetAllBelow<SoundViewItem>().Count);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>
    /// Reads the server's copy. The object must still exist there, and a missing setting gives
    /// null.
    /// </summary>
    object? Stored(QBWorldObjectClient wo, string setting) => run.AskServer(world => world.Find(wo.Id)!.Data!.GetValueOrDefault(setting));
}
