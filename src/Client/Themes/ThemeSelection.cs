namespace Pavuro.Client.Themes;

/// <summary>Where the owner chooses the world's sky and weather. Being built here.</summary>
public sealed class ThemeSelection : Component
{
    public static class CallbackHandler
    {
        /// <summary>Who waits for the list of themes.</summary>
        public static ref Listeners<Action<ThemeData[]>> OnThemeDataReceived => ref SessionState.Get<Kept>().OnThemeDataReceived;

        sealed class Kept
        {
            public Listeners<Action<ThemeData[]>> OnThemeDataReceived;
        }
    }
}
