using Pavuro.Client.Session;

namespace Pavuro.Client.UI;

/// <summary>Provides access to the screens of the current mode.</summary>
public static class UIAccess
{
    extension(QBGameControllerBase)
    {
        /// <summary>The screens of play mode, while they exist.</summary>
        public static IPlayModeUI? PlayModeUI
        {
            get => SessionState.Find<IPlayModeUI>();
            set => SessionState.Set(value);
        }

        /// <summary>The screens of edit mode, while they exist.</summary>
        public static IEditModeUI? EditModeUI
        {
            get => SessionState.Find<IEditModeUI>();
            set => SessionState.Set(value!);
        }
    }
}
