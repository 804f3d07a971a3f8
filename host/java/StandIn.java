package com.kt73.vor;

import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;
import java.io.PrintStream;
import java.io.UncheckedIOException;

/** The stand-in servers. They end with this process, whose orders they take. */
final class StandIn {
    static void start(String program, String bundle, String settings) throws IOException {
        Process servers = new ProcessBuilder(program, bundle, settings)
                .redirectError(ProcessBuilder.Redirect.INHERIT).start();
        PrintStream orders = new PrintStream(servers.getOutputStream(), true);
        BufferedReader answers = new BufferedReader(new InputStreamReader(servers.getInputStream()));
        if (!"ready".equals(answers.readLine()))
            throw new IOException("The stand-in servers don't start");
        zqcard.server = order -> {
            try {
                orders.println(order);
                String answer = answers.readLine();
                if (!"ok".equals(answer))
                    System.err.println("Servers: " + answer);
                return "ok".equals(answer);
            } catch (IOException gone) {
                throw new UncheckedIOException(gone);
            }
        };
    }

    /** For a person who watches: energy and spirit come back as time passes. */
    static void comeAlive() throws IOException {
        if (!zqcard.orderServer("every 10 recover"))
            throw new IOException("The stand-in servers don't come alive");
    }
}
