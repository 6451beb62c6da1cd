// Writes one line, "bench", to standard output, and then the program ends.
Console.WriteLine("bench");
