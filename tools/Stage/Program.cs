using System.Globalization;
using Pavuro.Stage;

// Scripts and their output are the same on every system.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

// The runner starts this program again for each script, with these options.
return args.Contains("--script") && args.Contains("--server")
    ? StagePlayer.Play(args)
    : new StageRunner(Console.Out, Console.Error).Run(args);
