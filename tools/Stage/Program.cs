using Pavuro.Stage;

// The runner starts this program again for each script, with these options.
return args.Contains("--script") && args.Contains("--server")
    ? StagePlayer.Play(args)
    : new StageRunner(Console.Out, Console.Error).Run(args);
