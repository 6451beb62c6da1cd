/*
 * Builds the dialog templates for confirmations, warnings, notices and waiting, and the tooltip
 * panel. Creator hands a set of finished templates to a ModalPopupCreator, while Samples raises
 * example popups through the show object it is given. The builders create labels and buttons
 * first, because the same instances go both into the visible tree and into the component that
 * drives the popup.
 */
using Pavuro.Client.UI;
using Pavuro.Model;

namespace Pavuro.Content;

/// <summary>The popups that all screens use for confirmations and messages.</summary>
static class PopupScreens
{
    /// <summary>
    /// Limits only the body text. Header sets no maximum width.
    /// </summary>
    const float TextWidth = 640;

    /// <summary>
    /// Each read builds a new list. Nothing opens until a sample's delegate is called with a show
    /// object.
    /// </summary>
    internal static IEnumerable<Sample> Samples =>
    [
        new("Question", show => show.Popups.Create("Leave this game?", (_, question) => question.Pop(), "Leave")),
        new("Long question",
            show => show.Popups.Create(ScreenShow.LongText, (_, question) => question.Pop(), "Not enough gold for this bridge")),
        new("Message", show => show.Popups.Create("The world was saved.", "Saved")),
        new("Gold", show => show.Popups.Create(QBPurchaseReturnCode.InsufficientFunds, 100)),
        new("Please wait", show => show.Popups.Create()),
    ];

    /// <summary>On its own layer beside the mode's window stack.</summary>
    internal static ModalPopupCreator Creator() => new()
    {
        ConfirmationTemplate = Confirmation(Buttons.Accent("OK"), Buttons.Cancel("Cancel")),
        WarningTemplate = Confirmation(Buttons.Warning("OK"), Buttons.Cancel("Cancel")),
        NotificationTemplate = Notification(),
        PleaseWaitTemplate = PleaseWait(),
    };

    /// <summary>Escape means no.</summary>
    internal static SceneObject Confirmation(PushButton yes, PushButton no)
    {
        // Both start empty and are handed to ConfirmationPopup as well as to Children, so the text
        // it sets appears in this panel.
        var (header, text) = (Header(), Text());
        // Return never confirms a loss.
        ((Button)no).IsMain |= yes.Look == ButtonLook.Warning;
        // The back key presses the same "no" button that is shown, so both ways out run the same
        // handlers.
        return new Panel("Question")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { new ConfirmationPopup { Header = header, Text = text, OkButton = yes, CancelButton = no },
                new BackButtonHandler { InvokedButton = no } },
            Children = { header, text, new Row("Answers") { Spacing = Look.Normal, Children = { yes, no } } },
        };
    }

    static Panel Notification()
    {
        // The button is kept in a variable because it is needed twice: as a child, and by
        // ClosedBy, which needs the finished panel.
        var (header, text, close) = (Header(), Text(), Buttons.Accent("OK"));
        return new Panel("Notice")
        {
            Anchor = Anchor.Center, Look = PanelLook.Dialog,
            Components = { new NotificationPopup { Header = header, Text = text } },
            Children = { header, text, close },
        }.ClosedBy(close);
    }

    static Box PleaseWait()
    {
        const float Size = 96;
        // Stretches over the whole area and receives the pointer, so that clicks land here and not
        // on what is behind.
        var background = new Picture("Darkness") { Anchor = Anchor.Fill, Color = Look.Blocker, KeepAspect = false, ReceivesPointer = true };
        var spinner = new Picture("Spinner") { Sprite = Assets.Texture("icons/spinner"), Size = new(Size), Color = Look.Accent };
        // The group becomes a component of the middle column, so it covers the spinner and the
        // button but not the dark background.
        var (group, leave) = (new CanvasGroup(), Buttons.Normal("Don't wait"));
        // Handles the back key only while this is visible.
        leave.Add(new BackButtonHandler { InvokedButton = leave });
        return new("PleaseWait")
        {
            Anchor = Anchor.Fill,
            Components = { new PleaseWaitPopup { Spinner = spinner.Rect, PanelGroup = group, FullScreenBackGround = background,
                LeaveButton = leave, Direction = -System.Numerics.Vector3.UnitZ } },
            Children =
            {
                background,
                new Column("Middle") { Anchor = Anchor.Center, Spacing = Look.Large, Components = { group },
                    Children = { spinner, leave } },
            },
        };
    }

    internal static Panel ToolTip()
    {
        var text = new Label("Text") { Text = "", Look = TextLook.Caption, Color = Look.Text, MaxWidth = 360 };
        // The label goes to ToolTipUI and into Children, so its text can change later while the
        // panel stays the same.
        var panel = new Panel("ToolTip") { Anchor = Anchor.Center, Look = PanelLook.Bar, Padding = new(Look.Medium, Look.Small),
            Components = { new ToolTipUI { ToolTipText = text } }, Children = { text } };
        // It is below the pointer, but must not catch clicks.
        ((Image)panel).ReceivesPointer = false;
        return panel;
    }

    static Label Header() => new("Header") { Text = "", Look = TextLook.Title, Plain = true, Align = Align.Center };

    static Label Text() => new("Text") { Text = "", Plain = true, Align = Align.Center, MaxWidth = TextWidth };
}
